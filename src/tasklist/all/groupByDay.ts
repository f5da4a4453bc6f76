// Runs of neighbouring tasks on the same day.
import { formatDateToYMD } from '#core/dates/day.ts';
import type { Task } from '#core/schema/Task.ts';

interface DaySection {
  /** "YYYY-MM-DD" */
  title: string;
  data: Task[];
}

const WITHOUT_DATE = '无日期';

const dayOf = ({ dateOnly, time }: Task) => dateOnly || (time ? formatDateToYMD(time) : WITHOUT_DATE);

/** A day comes twice when a task of another one stands between its tasks. */
export function groupByDay(tasks: Iterable<Task>): DaySection[] {
  const sections: DaySection[] = [];
  for (const task of tasks) {
    const title = dayOf(task);
    const last = sections.at(-1);
    if (last?.title === title) last.data.push(task);
    else sections.push({ title, data: [task] });
  }
  return sections;
}
