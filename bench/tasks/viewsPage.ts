// The page that shows tasks in every kind of view at once, as a phone does at most, and measures what a change costs.
import { createElement as h, useEffect, useState, type FC } from 'react';
import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { endOfDay, formatDateToYMD, moveDays, startOfDay } from '#core/dates/day.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { FilterType } from '#core/records/taskFilters.ts';
import { Task } from '#core/schema/Task.ts';
import { device } from '#platform/device/device.ts';
import { createMemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import { DatabaseProvider } from '#platform/objectdb/useDatabase.ts';
import { useExpiredTask, useExpiredTaskCount } from '#tasks/observers/useExpiredTask.ts';
import { useRecurringTask } from '#tasks/observers/useRecurringTask.ts';
import {
  useTasksWithDate,
  useTasksWithDays,
  useTasksWithStartAndEndDate,
  useTaskWithMonth,
} from '#tasks/observers/useTasksWithDays.ts';
import { TaskService } from '#tasks/TaskService.ts';
import { fillWithTasks } from './fillWithTasks.ts';

declare global {
  /** Milliseconds from a tap on the status mark of a task of today until all views show it. */
  var changeStatus: () => Promise<number>;
  /** Milliseconds that a month takes that was not shown before. */
  var turnMonth: () => number;
}

/**
 * Days that a month page asks for, and also the step of turnMonth, so that two turns in a row have
 * no day in common.
 */
const MONTH_GRID = 42;

device.fill(createMemoryDevice());
const database = await fillWithTasks({ tasks: 10_000, rules: 200, days: 730 });
const task_result = activeObjects(database, Task);
const today = startOfDay(new Date());

/**
 * The offset counts from today and may be negative: daysFrom(-7, 7) gives the seven days that end
 * yesterday, daysFrom(0, 1) today alone.
 */
const daysFrom = (offset: number, count: number) =>
  Array.from({ length: count }, (_, place) => formatDateToYMD(moveDays(today, offset + place)));

/** Something to draw that is another text after each change. */
const summary = (tasks: readonly { status?: number | null }[]) =>
  `${tasks.length} ${tasks.filter(({ status }) => status === 2).length} `;

const DayPage: FC<{ offset: number }> = ({ offset }) => {
  // A count of 1 gives exactly one day, so the first entry is there.
  const date = daysFrom(offset, 1)[0]!;
  const expired = useExpiredTaskCount(task_result, 0);
  return `${summary(useTasksWithDate({ task_result, date }))} ${expired}`;
};
const WeekPage: FC<{ offset: number }> = ({ offset }) =>
  useTasksWithDays({ days: daysFrom(offset, 7) }).map(summary);
const MonthPage: FC<{ offset: number }> = ({ offset }) =>
  useTaskWithMonth(daysFrom(offset, MONTH_GRID), true).map(({ tasks }) => summary(tasks));
const Quadrant: FC<{ level: number }> = ({ level }) =>
  summary(
    useTasksWithStartAndEndDate({
      task_result,
      startDate: today,
      endDate: endOfDay(moveDays(today, 6)),
      filterParams: [{ type: FilterType.LEVEL, data: [level] }],
    }),
  );
const Overdue: FC = () => `${summary(useExpiredTask(task_result, 0))} ${useRecurringTask({}).length}`;

/**
 * Set by the effect of TurnedMonth. It has no value before that page is mounted, so turnMonth can
 * only be called after the first drawing.
 */
let showMonth: (offset: number) => void;
const TurnedMonth: FC = () => {
  // The fixed month pages below reach day 51 at most (10 + 41), so this one starts on days that
  // none of them shows.
  const [offset, setOffset] = useState(100);
  useEffect(() => {
    // React keeps the same setter for the life of the component, so handing it out once is enough.
    showMonth = setOffset;
  }, []);
  return h(MonthPage, { offset });
};

/**
 * The ranges overlap on purpose of the measurement: today is in the day page 0, the week page 0
 * and the month page -20, which runs from -20 to 21. One changed task therefore concerns several
 * views.
 */
const pages = [
  ...[-1, 0, 1].map((offset) => h(DayPage, { offset })),
  ...[-7, 0, 7].map((offset) => h(WeekPage, { offset })),
  ...[-50, -20, 10].map((offset) => h(MonthPage, { offset })),
  ...[0, 1, 2, 3].map((level) => h(Quadrant, { level })),
  h(Overdue),
  h(TurnedMonth),
];
const root = createRoot(document.body);
// Draws everything before the next line runs, so neither measurement includes the first drawing.
flushSync(() =>
  root.render(h(DatabaseProvider, { value: database }, ...pages.map((page) => h('p', null, page)))),
);

const todayText = formatDateToYMD(today);
const tasksOfToday = task_result.filtered('status != 9 AND dateOnly == $0', todayText).items;
let changes = 0;

globalThis.changeStatus = async () => {
  // Takes the tasks in turn and starts again at the end: with three tasks the places are 0, 1, 2,
  // 0. It needs at least one task of today, because a remainder by zero finds none.
  const task = tasksOfToday[changes++ % tasksOfToday.length]!;
  // Read before the clock starts, and compared after it has stopped, so that collecting the text
  // of the whole page is not part of the time.
  const before = document.body.textContent;
  const start = performance.now();
  TaskService.toggleStatus({ id: task._id });
  await nextTask();
  const time = performance.now() - start;
  if (document.body.textContent === before) throw new Error('No view shows the change.');
  return time;
};

let turns = 0;
globalThis.turnMonth = () => {
  const start = performance.now();
  // The first turn shows offset 142, the second 184, so each one asks for days that no page has
  // shown. Without flushSync React could draw after the clock is read.
  flushSync(() => showMonth(100 + ++turns * MONTH_GRID));
  return performance.now() - start;
};

/** The views are drawn in microtasks, which come before. */
const nextTask = () =>
  new Promise((resolve) => {
    // A message arrives as a task of its own, and all waiting microtasks run before it. Unlike
    // nested timeouts it has no minimum delay that would be added to the time. A port that is
    // listened to with addEventListener delivers nothing until start is called.
    const { port1, port2 } = new MessageChannel();
    port1.addEventListener('message', resolve, { once: true });
    port1.start();
    port2.postMessage(null);
  });
