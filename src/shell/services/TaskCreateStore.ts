// The quick create sheet, for screens that have a button for it.
import type { CreateTaskSource } from '#core/CreateTaskSource.ts';

export interface NewTaskStart {
  /** null and none both mean: no date yet. */
  date?: Date | null;
  categoryId?: string | null;
  subCategoryId?: string | null;
  level?: number;
  source?: CreateTaskSource;
}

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
