// Every task of the user, the latest first, day by day.
import { untracked } from 'mobx';
import { useMemo } from 'react';
import { Virtualizer } from 'virtua';
import { TaskType } from '#core/dates/getDateStr.ts';
import { dayText } from '#core/dates/taskDay.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { Task } from '#core/schema/Task.ts';
import { useResults } from '#platform/objectdb/useDatabase.ts';
import { useSteady } from '#platform/screen/gestures/useSteady.ts';
import { BaseStore } from '#services/BaseStore.ts';
import { openTaskDetail } from '#services/openDetail.ts';
import { screenObserver } from '#services/screenObserver.tsx';
import { HomeHeader } from '#tasklist/HomeHeader.tsx';
import type { SwipeAction } from '#tasklist/cell/SwipeActionRow.tsx';
import { TaskCell } from '#tasklist/cell/TaskCell.tsx';
import { MARGIN_V } from '#tasklist/drag/dragSizes.ts';
import { EmptyView } from '#ui/controls/EmptyView.tsx';
import css from './TaskListAll.module.css';

/**
 * Shows the user's tasks as one flat, virtualized list. The query result, sorted by time, is cut
 * into days by `groupByDay` and flattened into rows, where a string is a day's head and an object
 * is a task. The render function tells them apart by that type alone. A press on a card opens the
 * task's detail by its id.
 */
const ACTIONS: readonly SwipeAction[] = [
  { title: '标签', color: '#C8C7CD' },
  { title: '删除', color: '#dd2c00' },
];
const GAP_ABOVE = { marginTop: MARGIN_V };
const CARD = { ...GAP_ABOVE, borderRadius: 12 };
const CONTENT = { paddingTop: 12, paddingBottom: 12 };

export const TaskListAll = screenObserver(
  BaseStore,
  function TaskListAll({ pageStore: { realm, user } }) {
    const tasks = useResults(
      activeObjects(realm, Task).filtered('createdBy == $0', user).sorted('time', true),
    );
    // Two tasks on day B and one on day A become five rows: B, task, task, A, task. The grouping
    // runs again only when `useResults` hands out another `tasks`.
    const rows = useSteady(
      // The collection tells of every change: this page need not follow each task besides.
      useMemo(
        () => untracked(() => groupByDay(tasks)).flatMap(({ title, data }) => [title, ...data]),
        [tasks],
      ),
    );
    // A head's key includes its index because the same day can come twice, and its text alone
    // would then be a duplicate key. The first head goes without the gap above.
    return (
      <div className={`scroller ${css.list}`}>
        {rows.length === 0 && <EmptyView height="100%" tips="没有任务，快去添加吧!" />}
        <Virtualizer data={rows}>
          {(row, index) =>
            typeof row === 'string' ? (
              <HomeHeader key={`${row} ${index}`} title={row} style={index > 0 ? GAP_ABOVE : undefined} />
            ) : (
              <TaskCell
                key={row._id}
                task={row}
                type={TaskType.today}
                swipeData={ACTIONS}
                onPress={({ _id }) => openTaskDetail(_id)}
                style={CARD}
                contentStyle={CONTENT}
              />
            )
          }
        </Virtualizer>
      </div>
    );
  },
  { navProps: { title: '全部任务' }, showSafeBottom: false },
);

interface DaySection {
  /** "YYYY-MM-DD" */
  title: string;
  /**
   * Never empty: a section is made together with its first task.
   */
  data: Task[];
}

/**
 * Compared like any other title, so neighbouring tasks without a date share one section.
 */
const WITHOUT_DATE = '无日期';

/** Runs of neighbouring tasks on the same day. A day comes twice when a task of another one stands between its tasks. */
function groupByDay(tasks: Iterable<Task>): DaySection[] {
  const sections: DaySection[] = [];
  for (const task of tasks) {
    const title = dayText(task.time, task.dateOnly) ?? WITHOUT_DATE;
    // Only the last section is looked at, so the result depends on the order of the input: days B,
    // B, A, B give three sections of 2, 1 and 1 tasks. With no section yet `last` is undefined and
    // the first task opens one.
    const last = sections.at(-1);
    if (last?.title === title) last.data.push(task);
    else sections.push({ title, data: [task] });
  }
  return sections;
}
