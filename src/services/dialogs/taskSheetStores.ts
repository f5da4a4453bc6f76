// Sheets with tasks, or for them, that any screen can open.
import type { CreateTaskSource } from '#core/constants.ts';
import type { RepeatInfo } from '#core/dates/repeat/repeatInfo.ts';
import type { ReminderConfig } from '#core/schema/Task.ts';
import type { DateSheetResult } from '#tasks/DateSheetResult.ts';
import type { TaskRow } from '#tasks/TaskRef.ts';
import { SheetStore } from '#ui/overlays/SheetStore.ts';

export interface NewTaskStart {
  /** null and none both mean: no date yet. */
  date?: Date | null;
  categoryId?: string | null;
  subCategoryId?: string | null;
  level?: number;
  source?: CreateTaskSource;
}

/** The quick create sheet. */
export class TaskCreateStore extends SheetStore<NewTaskStart> {}

interface DayTasksRequest {
  /** "YYYY-MM-DD". */
  date: string;
  title: string;
  onPressTask: (task: TaskRow) => void;
}

/** One day's tasks in a sheet. */
export class TaskListStore extends SheetStore<DayTasksRequest> {}

/** The rows that the date sheet can show. */
export const DateModalType = { date: 0, time: 1, reminder: 2, repeat: 3 } as const;
export type DateModalType = (typeof DateModalType)[keyof typeof DateModalType];

export interface DateSheetStart {
  time: Date;
  repeatInfo: RepeatInfo;
  reminderConfig?: ReminderConfig;
  isWhole?: boolean | null;
  endDate?: Date | null;
}

export interface DateRequest {
  start: DateSheetStart;
  /** All when none are given. */
  rows?: readonly DateModalType[];
  /** Opens the choice of the repeat's last day by itself. */
  autoShowDeadLine?: boolean;
  onPressSure: (result: DateSheetResult) => void;
  /** "清除日期" was pressed. Without it, that only closes the sheet. */
  onPressCleanTime?: () => void;
}

/** The date sheet, in which every schedule is chosen. It writes nothing. */
export class DateStore extends SheetStore<DateRequest> {}
