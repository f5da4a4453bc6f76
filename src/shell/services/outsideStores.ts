// Stores that screens reach through the store context although other subsystems own them: no more than those screens need.
import type { RepeatInfo } from '#core/dates/repeat/repeatInfo.ts';
import type { ReminderConfig } from '#core/schema/Task.ts';
import type { DateSheetResult } from '#tasks/DateSheetResult.ts';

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

/** Of the last day of a repeat. */
export interface DateSheetBounds {
  minimumDate?: Date;
  maximumDate?: Date;
}

export interface DateSheetHandle {
  show(start: DateSheetStart): void;
  hide(): void;
}

/** The one date sheet. Set the callback, show the sheet, then set the hooks: `show` clears those of the caller before. */
export interface DateStore {
  /** Lent by the sheet while it is there; without it no screen offers a choice of dates. */
  readonly dateModalRef: DateSheetHandle | null;
  setCallBack(callback: (result: DateSheetResult) => void): void;
  /** All rows when none are given. */
  show(start: DateSheetStart, rows?: readonly DateModalType[]): void;
  hide(): void;
  setPickerProps(bounds: DateSheetBounds): void;
  /** Opens the choice of that last day by itself; holds for one showing. */
  config: { autoShowDeadLine: boolean };
  onPressDeadLine: (() => void) | undefined;
  onPressCleanTime: (() => void) | undefined;

  // For the sheet itself.
  setDateModalRef(handle: DateSheetHandle | null): void;
  readonly dataSource: readonly DateModalType[];
  readonly pickerProps: DateSheetBounds;
  /** Hands the choice to the caller. */
  onPressSure(result: DateSheetResult): void;
}

export interface DiaryLockStore {
  /** No word of the diary may be in the page. */
  readonly isLocked: boolean;
}

export interface FeatureConfigStore {
  readonly showEisenhowerInDrawer: boolean;
  readonly showAnniversaryInDrawer: boolean;
  readonly showDiaryCardInTaskList: boolean;
}
