// The schedule that a user sets: when, how it repeats, when it rings.
import type { RepeatInfo } from '#core/dates/repeat/repeatInfo.ts';
import type { ReminderConfig } from '#core/schema/Task.ts';

export interface DateSheetResult {
  time: Date | null;
  isWhole: boolean;
  repeatInfo: RepeatInfo;
  /** The last day of the repeat; null for none. */
  endDate: Date | null;
  reminderConfig: ReminderConfig;
}
