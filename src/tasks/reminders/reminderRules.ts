// When a task rings and how its reminder reads. The instant is worked out from the task's time or day: whoever changes
// one of these must merge the config anew, or the old instant stays.
import {
  dateFromDateOnly,
  knownDay,
  setSecondsToZero,
  startOfDay,
  toDate,
  type DateInput,
} from '#core/dates/day.ts';
import type { ReminderConfig } from '#core/schema/Task.ts';
import { isOpen } from '#tasks/taskStatus.ts';

export const ReminderType = {
  None: 0,
  /** So many minutes before the task's time. */
  MinutesBefore: 1,
  /** So many days before the task's day, at a clock time. */
  DaysBefore: 2,
} as const;
export type ReminderType = (typeof ReminderType)[keyof typeof ReminderType];

const DEFAULT_CLOCK = '08:00';
const CLOCK = /^\d{1,2}:\d{2}$/;
const MINUTE_CHOICES = [0, 5, 10, 30, 60, 120, 1440];
const DAY_CHOICES = [0, 1, 2, 3, 4, 5, 6, 7];

const MILLISECONDS_PER_MINUTE = 60_000;
const MILLISECONDS_PER_DAY = 86_400_000;

interface ReminderOption {
  type: ReminderType;
  data: number;
  title: string;
  /** "HH:mm", only with days before. */
  time?: string;
}

/** The config with its title and instant as they are now. An empty one stays empty: no reminder. */
export function mergeReminderConfig(
  time: DateInput | null | undefined,
  config: ReminderConfig | null | undefined,
  dateOnly?: string | null,
): ReminderConfig {
  if (!config || Object.keys(config).length === 0) return {};
  const { reminderDate: _outdated, ...choice } = config;
  const reminderDate = getReminderFromConfig(time, config, dateOnly);
  return { ...choice, title: makeReminderTitle(config), ...(reminderDate && { reminderDate }) };
}

/** null: it doesn't ring. */
function getReminderFromConfig(
  time: DateInput | null | undefined,
  config: ReminderChoice,
  dateOnly?: string | null,
): Date | null {
  const date = findReminderDate(time, config, knownDay(dateOnly));
  // Out of all reach, by an amount that another device has stored.
  return date && !Number.isNaN(date.getTime()) ? date : null;
}

function findReminderDate(
  time: DateInput | null | undefined,
  config: ReminderChoice,
  day: string | null,
): Date | null {
  const amount = amountOf(config);
  if (config.type === ReminderType.MinutesBefore && time) {
    return new Date(setSecondsToZero(toDate(time)).getTime() - amount * MILLISECONDS_PER_MINUTE);
  }
  if (config.type === ReminderType.DaysBefore && (day || time)) {
    const [hours = 0, minutes = 0] = clockOf(config).split(':').map(Number);
    const onTheDay = day ? dateFromDateOnly(day) : startOfDay(time!);
    onTheDay.setHours(hours, minutes);
    // Periods of 24 hours, not calendar days: across a clock change it rings an hour off.
    return new Date(onTheDay.getTime() - amount * MILLISECONDS_PER_DAY);
  }
  return null;
}

/** What the user chose. A plain copy has a text for its instant, a record a date. */
type ReminderChoice = Omit<ReminderConfig, 'reminderDate'>;

interface TaskWithReminder {
  readonly status?: number | null;
  readonly time?: DateInput | null;
  readonly dateOnly?: string | null;
  readonly reminderConfig: ReminderChoice;
}

/** When the task rings on this device; null when it has no reminder or is done. */
export const ringsAt = (task: TaskWithReminder): Date | null =>
  isOpen(task) && task.time ? getReminderFromConfig(task.time, task.reminderConfig, task.dateOnly) : null;

/** Its notification stands there until the task is done or moved. */
export function hasRung(task: TaskWithReminder): boolean {
  const date = ringsAt(task);
  return date !== null && date.getTime() <= Date.now();
}

export function makeReminderTitle(config: ReminderConfig): string {
  if (config.type === ReminderType.None) return '不提醒';
  if (config.type === ReminderType.MinutesBefore) return makeReminderTitleType1(amountOf(config));
  return makeReminderTitleType2(amountOf(config), clockOf(config));
}

export function makeReminderTitleType1(minutes: number): string {
  if (minutes === 0) return '准时';
  if (minutes < 60) return `提前${minutes}分钟`;
  return minutes < 1440 ? `提前${minutes / 60}小时` : `提前${minutes / 1440}天`;
}

const makeReminderTitleType2 = (days: number, time = DEFAULT_CLOCK): string =>
  days === 0 ? `当天(${time})` : `提前${days}天(${time})`;

/** The rows of the reminder picker; `time` is the clock time chosen there. */
export function getReminderDataSource(isWhole: boolean, time: string): ReminderOption[] {
  const none = { type: ReminderType.None, data: 0, title: '不提醒' };
  const choices = isWhole
    ? DAY_CHOICES.map((days) => ({
        type: ReminderType.DaysBefore,
        data: days,
        title: makeReminderTitleType2(days, time),
        time,
      }))
    : MINUTE_CHOICES.map((minutes) => ({
        type: ReminderType.MinutesBefore,
        data: minutes,
        title: makeReminderTitleType1(minutes),
      }));
  return [none, ...choices];
}

/** What can't be read counts as missing: better a reminder at another time than none. */
const amountOf = ({ data }: ReminderChoice) => Number(data ?? 0) || 0;

/** "HH:mm" */
export const clockOf = ({ time }: ReminderChoice): string =>
  typeof time === 'string' && CLOCK.test(time) ? time : DEFAULT_CLOCK;
