// One day's tasks in a sheet.
import { makeObservable, observable, observableRef, runInAction } from 'mobx';
import type { TaskRow } from '#tasks/TaskRef.ts';

export class TaskListStore {
  title = '我的日程';
  onPressTask: ((task: TaskRow) => void) | undefined = undefined;
  /** Lent by the host while it is there. `date` is "YYYY-MM-DD". */
  ref: { show(date: string): void; hide(): void } | null = null;

  constructor() {
    makeObservable(this, { title: observable, onPressTask: observableRef });
  }

  show(date: string, title = '', onPressTask?: (task: TaskRow) => void): void {
    runInAction(() => {
      this.title = title;
      this.onPressTask = onPressTask;
    });
    this.ref?.show(date);
  }

  hide(): void {
    this.ref?.hide();
  }
}
