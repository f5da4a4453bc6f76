// Runs of neighbouring tasks on the same day.
import { dayText } from '#core/dates/taskDay.ts';
import type { Task } from '#core/schema/Task.ts';

interface DaySection {
  /** "YYYY-MM-DD" */
  title: string;
  data: Task[];
}

const WITHOUT_DATE = '无日期';

/** A day comes twice when a task of another one stands between its tasks. */
export function groupByDay(tasks: Iterable<Task>): DaySection[] {
  const sections: DaySection[] = [];
  for (const task of tasks) {
    const title = dayText(task.time, task.dateOnly) ?? WITHOUT_DATE;
    const last = sections.at(-1);
    if (last?.title === title) last.data.push(task);
    else sections.push({ title, data: [task] });
  }
  return sections;
}
