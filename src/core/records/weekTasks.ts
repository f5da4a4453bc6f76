// The tasks of a week as its review counts them: the stored ones, and the days of series that nobody has touched yet. The
// devices and the server go by it, so that both come to the same numbers.
import { dateFromDateOnly, formatDateToYMD, moveDays } from '#core/dates/day.ts';
import { type DayMark, markedDay } from '#core/series/generatedDay.ts';
import { getVirtualTaskStatus, readSeries, type SeriesRule } from '#core/series/readSeries.ts';
import { virtualDays } from '#core/series/virtualDays.ts';
import { TaskStatus } from '#core/schema/Task.ts';

interface StoredTask {
  title: string;
  status?: number | null;
  recurringTaskId?: string | null;
}

type Master = NonNullable<SeriesRule['task']> & { title: string };
type Rule = SeriesRule<Master> & Parameters<typeof virtualDays>[0] & { _id: string };

export interface WeekTask {
  title: string;
  status: number;
  /** The rule of its series. */
  recurringTaskId: string | null;
}

export interface WeekSources {
  /** Those that are due in the week, without masters. */
  tasks: Iterable<StoredTask>;
  rules: Iterable<Rule>;
  /** Of the days that a rule has stored or deleted. */
  marksOf: (ruleId: string) => Iterable<DayMark>;
}

/** "YYYY-MM-DD" of the seven days from the first one. */
export function daysFrom(firstDay: string): string[] {
  const first = dateFromDateOnly(firstDay);
  return Array.from({ length: 7 }, (_, days) => formatDateToYMD(moveDays(first, days)));
}

export function listWeekTasks({ tasks, rules, marksOf }: WeekSources, firstDay: string): WeekTask[] {
  const stored = Array.from(tasks, ({ title, status, recurringTaskId }) => ({
    title,
    status: status ?? TaskStatus.Normal,
    recurringTaskId: recurringTaskId ?? null,
  }));
  const days = daysFrom(firstDay);
  const virtual = Array.from(rules, (rule) => {
    const series = readSeries(rule);
    if (!series) return [];
    const showsOn = virtualDays(rule, series)(new Set(Array.from(marksOf(rule._id), markedDay)));
    return days
      .filter((day) => showsOn(day, dateFromDateOnly(day)))
      .map((day) => ({
        title: series.master.title,
        status: getVirtualTaskStatus(series, day),
        recurringTaskId: rule._id,
      }));
  });
  return [...stored, ...virtual.flat()];
}
