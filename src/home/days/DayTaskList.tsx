// Everything of one day, as the sheet of a day shows it. It grows with its content.
import { useCallback, useMemo, useRef } from 'react';
import { dateFromDateOnly } from '#core/dates/day.ts';
import { TaskType } from '#core/dates/getDateStr.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { useObserved } from '#core/screen/useObserved.ts';
import { Task } from '#core/schema/Task.ts';
import { DayDiaryCard } from '#diary/DayDiaryCard.tsx';
import { useDatabase } from '#platform/objectdb/useDatabase.ts';
import { useStores } from '#services/useStores.ts';
import type { ShownTask } from '#tasks/observers/DayLists.ts';
import { useTasksWithDate } from '#tasks/observers/useTasksWithDays.ts';
import { getCheckListInfo } from '#tasks/taskStatus.ts';
import { TaskCell } from '#tasklist/cell/TaskCell.tsx';
import { TASK_ACTIONS } from '#tasklist/cell/TaskSwipeRow.tsx';
import { makePositionList } from '#tasklist/drag/makePositionList.ts';
import { makePositionInfoFromTask } from '#tasklist/drag/positionInfo.ts';
import { useRowWindow } from '#tasklist/drag/useRowWindow.ts';
import { IconFont } from '#ui/icons/IconFont.tsx';
import css from './DayTaskList.module.css';

/**
 * Shows a day's diary card, its count of tasks and the tasks themselves inside a scroller that
 * belongs to the surrounding sheet. One query feeds both the count and the rows. The rows are
 * placed by computed positions, and only a window of them is drawn, while their box keeps the
 * height of the whole list so that the sheet scrolls as if all were there.
 */
interface DayTaskListProps {
  /** "YYYY-MM-DD" */
  date: string;
  onPressTask: (task: ShownTask) => void;
  /** The diary opens on another page. */
  onBeforeNavigate: () => void;
}

export function DayTaskList({ date, onPressTask, onBeforeNavigate }: DayTaskListProps) {
  const { taskCreateStore, featureConfigStore } = useStores();
  const hasDiary = useObserved(() => featureConfigStore.showDiaryCardInTaskList);
  // Read through `useObserved`, as this component is not itself an observer.
  const tasks = useTasksWithDate({ task_result: activeObjects(useDatabase(), Task), date });
  return (
    <>
      {hasDiary && <DayDiaryCard date={date} onBeforeNavigate={onBeforeNavigate} />}
      <header className={css.head}>
        <TaskCount tasks={tasks} />
        <button
          type="button"
          className="icon-button"
          aria-label="添加任务"
          onClick={() => taskCreateStore.show({ date: dateFromDateOnly(date) })}
        >
          <IconFont name="icon_add" size={20} color="var(--sub-title)" />
        </button>
      </header>
      <TaskRows tasks={tasks} onPressTask={onPressTask} />
    </>
  );
}

/** A day may have hundreds: those near the sight are drawn. What stands above them in the sheet is within the reserve. */
function TaskRows({
  tasks,
  onPressTask,
}: Pick<DayTaskListProps, 'onPressTask'> & { tasks: readonly ShownTask[] }) {
  // The element that scrolls is an ancestor, found by its class when the box is attached. On
  // detaching, the callback gets null and the ref is cleared with it.
  const scroller = useRef<HTMLElement>(null);
  const findScroller = useCallback((rows: HTMLElement | null) => {
    scroller.current = rows && rows.closest<HTMLElement>('.scroller');
  }, []);
  // Tops count from the upper edge of the box, hence `initTop: 0`. They are computed anew only
  // when `tasks` is another array, not at each move of the window.
  const positions = useMemo(
    () => makePositionList({ list: tasks, initTop: 0, getInfo: makePositionInfoFromTask }).positionList,
    [tasks],
  );
  // `end` is exclusive, as `slice` below takes it.
  const { first, end } = useRowWindow(scroller, positions, { waitsForTouch: true });
  // The last row gives the box its height: one at 480 that is 60 high makes 540. On a day without
  // tasks there is no last row, and no height is set.
  const last = positions.at(-1);
  return (
    <div ref={findScroller} className={css.tasks} style={{ height: last && last.top + last.height }}>
      {positions.slice(first, end).map(({ key, data, top, height }) => (
        <div key={key} className={css.task} style={{ top }}>
          <TaskCell
            task={data}
            type={TaskType.today}
            swipeData={TASK_ACTIONS}
            onPress={onPressTask}
            contentStyle={{ height }}
          />
        </div>
      ))}
    </div>
  );
}

/** How many of a day's tasks are finished. Abandoned ones count among all. */
export function TaskCount({ tasks }: { tasks: readonly ShownTask[] }) {
  // Three finished, one open and one abandoned task read "3/5".
  const [finished, all] = getCheckListInfo(tasks);
  return (
    <h2 className={css.count}>
      任务 <small>{`${finished}/${all}`}</small>
    </h2>
  );
}
