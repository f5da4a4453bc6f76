// Sheets with tasks that any screen can open.
import { makeObservable, observable, observableRef, runInAction } from 'mobx';
import type { CreateTaskSource } from '#core/constants.ts';
import type { TaskRow } from '#tasks/TaskRef.ts';

export interface NewTaskStart {
  /** null and none both mean: no date yet. */
  date?: Date | null;
  categoryId?: string | null;
  subCategoryId?: string | null;
  level?: number;
  source?: CreateTaskSource;
}

/** The quick create sheet. */
export class TaskCreateStore {
  /** Lent by the host while it is there. */
  taskCreateRef: { show(start: NewTaskStart): void; hide(): void } | null = null;

  show(start: NewTaskStart): void {
    this.taskCreateRef?.show(start);
  }

  hide(): void {
    this.taskCreateRef?.hide();
  }
}

/** One day's tasks in a sheet. */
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
