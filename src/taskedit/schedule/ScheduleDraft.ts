// The schedule that the date sheet is about to hand over. One choice can change another: a whole day has no clock time and
// rings in another way, and a repeat can't end before its first day.
import { makeAutoObservable, observableRef } from 'mobx';
import { dayNumber, endOfDay, formatDateToYMD } from '#core/dates/day.ts';
import { hitTest, RepeatHitType } from '#core/dates/repeat/hitTest.ts';
import { isSameRepeat } from '#core/dates/repeat/isSameRepeat.ts';
import type { RepeatInfo } from '#core/dates/repeat/repeatInfo.ts';
import type { ReminderConfig } from '#core/schema/Task.ts';
import type { DateSheetStart } from '#services/dialogs/taskSheetStores.ts';
import type { DateSheetResult } from '#tasks/DateSheetResult.ts';
import { makeReminderTitleType1, ReminderType } from '#tasks/reminders/reminderRules.ts';

interface Schedule extends DateSheetResult {
  time: Date;
}

export class ScheduleDraft {
  /** The dialog that is open over the sheet. */
  dialog: 'clock' | 'end' | null = null;
  chosen: Schedule;

  constructor({ time, repeatInfo, isWhole, endDate, reminderConfig }: DateSheetStart) {
    this.chosen = {
      time,
      repeatInfo,
      isWhole: Boolean(isWhole),
      endDate: endDate ?? null,
      reminderConfig: reminderConfig ?? {},
    };
    makeAutoObservable(this, { chosen: observableRef });
  }

  openDialog(dialog: 'clock' | 'end' | null): void {
    this.dialog = dialog;
  }

  /** `time` is on the day, with the clock time that the schedule has. */
  pickDay(time: Date): void {
    const { isWhole, endDate } = this.chosen;
    const isPastEnd = endDate !== null && dayNumber(endDate) < dayNumber(time);
    this.change({ time: isWhole ? endOfDay(time) : time, endDate: isPastEnd ? null : endDate });
  }

  pickClock(time: Date): void {
    const onTime = { type: ReminderType.MinutesBefore, data: 0, title: makeReminderTitleType1(0) };
    const reminderConfig = { ...this.chosen.reminderConfig, ...onTime };
    this.change({ time, isWhole: false, reminderConfig });
    this.dialog = null;
  }

  clearClock(): void {
    this.change({ time: endOfDay(this.chosen.time), isWhole: true, reminderConfig: {} });
  }

  pickReminder(reminderConfig: ReminderConfig): void {
    this.change({ reminderConfig });
  }

  /** The same one again goes on with the weeks that it has. */
  pickRepeat(repeatInfo: RepeatInfo): void {
    if (!isSameRepeat(repeatInfo, this.chosen.repeatInfo)) this.change({ repeatInfo });
  }

  pickEnd(day: Date | null): void {
    this.change({ endDate: day && endOfDay(day) });
    this.dialog = null;
  }

  /** The days of the repeat. */
  get fallsOn(): (day: Date) => boolean {
    const { time, repeatInfo, endDate } = this.chosen;
    const hits = hitTest(
      time,
      repeatInfo,
      endDate,
      formatDateToYMD(time),
      endDate && formatDateToYMD(endDate),
    );
    return (day) => hits(day) === RepeatHitType.isHit;
  }

  private change(changes: Partial<Schedule>): void {
    this.chosen = { ...this.chosen, ...changes };
  }
}
