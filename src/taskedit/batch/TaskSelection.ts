// Which tasks of a list are ticked. A row that asks for its own tick is drawn anew when that changes, and no other.
import { makeAutoObservable, observable } from 'mobx';

export class TaskSelection {
  /** In the order in which they were ticked. */
  readonly ids = observable.set<string>();
  /** All that can be ticked. */
  private offered: readonly string[] = [];

  constructor() {
    makeAutoObservable(this, { ids: false });
  }

  get isComplete(): boolean {
    return this.offered.length > 0 && this.ids.size === this.offered.length;
  }

  /** What has left the list is ticked no longer: the user doesn't see it. */
  offer(ids: readonly string[]): void {
    this.offered = ids;
    const still = new Set(ids);
    for (const id of this.ids) if (!still.has(id)) this.ids.delete(id);
  }

  toggle(id: string): void {
    if (!this.ids.delete(id)) this.ids.add(id);
  }

  toggleAll(): void {
    this.ids.replace(this.isComplete ? [] : this.offered);
  }

  clear(): void {
    this.ids.clear();
  }
}
