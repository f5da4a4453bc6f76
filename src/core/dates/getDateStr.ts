// The short date label of a task row, and whether the task is overdue.
import { format } from 'date-fns/format';
import { GlobalConst } from '#core/shared/GlobalConst.ts';
import { type DateInput, dateFromDateOnly, formatDateToYMD, isSameDay, startOfDay, toDate } from './day.ts';
import { getEffectiveDateOnly, type ScheduledTask } from './taskDay.ts';

/** The wording of the label. */
export const TaskType = {
  /** Plain, never overdue. */
  normal: 0,
  /** Names today, and tells what is overdue. */
  today: 1,
  note: 2,
} as const;
export type TaskType = (typeof TaskType)[keyof typeof TaskType];

interface DateLabel {
  isExpired: boolean;
  dateStr: string;
}

/** null for a task without a time: it shows no date. */
export function getDateStr(task: ScheduledTask, type: TaskType = TaskType.today): DateLabel | null {
  if (!task.time) return null;
  const time = toDate(task.time);
  return task.isWhole ? wholeDayLabel(task, time, type) : timedLabel(time, type);
}

function wholeDayLabel(task: ScheduledTask, time: Date, type: TaskType) {
  const day = getEffectiveDateOnly(task) ?? formatDateToYMD(time);
  const today = formatDateToYMD(new Date());
  const isToday = type === TaskType.today && day === today;
  const label = isToday ? '今天' : format(dateFromDateOnly(day), 'MM月dd日');
  return {
    isExpired: type === TaskType.today && day < today,
    dateStr: withWholeDayTimeDebug(label, time, true),
  };
}

function timedLabel(time: Date, type: TaskType) {
  if (type !== TaskType.today) return { isExpired: false, dateStr: format(time, 'MM月dd日') };
  const now = new Date();
  return {
    isExpired: time < startOfDay(now),
    dateStr: format(time, isSameDay(time, now) ? '今天 HH:mm' : 'MM月dd日 HH:mm'),
  };
}

/** In developer mode a whole-day label also tells the instant that the task really holds, normally 23:59. */
export function withWholeDayTimeDebug(
  label: string,
  date: DateInput | null | undefined,
  isWhole?: boolean | null,
): string {
  if (!GlobalConst.showTestModal || !isWhole || !date) return label;
  const wholeDay = label.includes('全天') ? label : `${label} 全天`;
  return `${wholeDay} ${format(toDate(date), 'HH:mm')}`;
}
