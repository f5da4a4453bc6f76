// Lets the menu of a top bar start batch editing in whichever task list shows below it.
import { makeAutoObservable, observableShallow } from 'mobx';

type StartListener = () => void;

export class BatchEditStore {
  /** False while the list shows something that can't be edited so, such as repeating rules. */
  canBatchEdit = true;
  private readonly listeners = new Set<StartListener>();

  constructor() {
    makeAutoObservable<this, 'listeners'>(this, { listeners: observableShallow });
  }

  /** There is a list that would answer. */
  get isOffered(): boolean {
    return this.canBatchEdit && this.listeners.size > 0;
  }

  setCanBatchEdit(flag: boolean): void {
    this.canBatchEdit = flag;
  }

  navigateToBatchEdit(): void {
    if (!this.canBatchEdit) return;
    for (const listener of this.listeners) listener();
  }

  addBatchEditStartListener(listener: StartListener): void {
    this.listeners.add(listener);
  }

  removeBatchEditStartListener(listener: StartListener): void {
    this.listeners.delete(listener);
  }
}
