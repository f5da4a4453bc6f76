// The four quadrants of importance and urgency. A task carried into another one gets its priority.
import { memo, type CSSProperties } from 'react';
import { CreateTaskSource } from '#core/constants.ts';
import { dateFromDateOnly } from '#core/dates/day.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { FilterType } from '#core/records/taskFilters.ts';
import { Task } from '#core/schema/Task.ts';
import { useDatabase } from '#platform/objectdb/useDatabase.ts';
import { useIsFocusedNew } from '#platform/screen/navigation/useNavigation.ts';
import { useStores } from '#services/useStores.ts';
import type { ShownTask } from '#tasks/observers/DayLists.ts';
import { useTasksWithStartAndEndDate } from '#tasks/observers/useTasksWithDays.ts';
import { toTaskRef } from '#tasks/TaskRef.ts';
import { toastIfFailed } from '#tasks/TaskResult.ts';
import { TaskService } from '#tasks/TaskService.ts';
import { WeekDraggerCell } from '#tasklist/cell/WeekDraggerCell.tsx';
import { DraggerWeekCellHeight, DraggerWeekCellTimeHeight } from '#tasklist/drag/dragSizes.ts';
import { WeekDragContainer, type DragFinishResult } from '#tasklist/drag/WeekDragContainer.tsx';
import { WeekTaskList } from '#tasklist/drag/WeekTaskList.tsx';
import {
  useEisenhowerColor,
  useEisenhowerGreekNumber,
  useEisenhowerTitle,
} from '#tasklist/levelVocabulary.ts';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { showToastError } from '#ui/overlays/showToast.ts';
import { sortTasksOneDay, updateSameDayTaskSorted } from '#home/dropWrites.ts';
import { openTask } from '#home/openTask.ts';
import css from './EisenhowerFull.module.css';

/**
 * Both days are strings, so the memoised view compares them by value and is not drawn again for an
 * equal span.
 */
interface ShownDays {
  /** "YYYY-MM-DD" */
  firstDay: string;
  lastDay: string;
}

/** The level of each quadrant, row by row. */
const LEVELS = [3, 2, 1, 0];
/**
 * The lists reckon with one fixed height for all rows, the cell plus its line for the time, so it
 * has to match what `renderTask` draws.
 */
const ROW_HEIGHT = DraggerWeekCellHeight + DraggerWeekCellTimeHeight;

export const EisenhowerFull = memo(function EisenhowerFull(days: ShownDays) {
  // Both callbacks stand outside the component and stay the same functions on each draw. They get
  // all they need as arguments.
  return (
    <WeekDragContainer className={css.quadrants} renderFloating={renderFloating} onDragFinished={finishDrag}>
      {LEVELS.map((level, index) => (
        <EisenhowerItem key={level} level={level} barrierIndex={index} {...days} />
      ))}
    </WeekDragContainer>
  );
});

interface EisenhowerItemProps extends ShownDays {
  level: number;
  /**
   * The place in LEVELS. After a drag `finishDrag` turns it back into a level, so the quadrants
   * must be numbered in the order of that array.
   */
  barrierIndex: number;
}

/**
 * One quadrant: it queries the tasks of its own level in the span and lists them as a drop target.
 * It never moves a task itself; a written level changes which quadrant's query finds the task.
 */
function EisenhowerItem({ level, barrierIndex, firstDay, lastDay }: EisenhowerItemProps) {
  const { taskCreateStore } = useStores();
  const title = useEisenhowerTitle(level);
  const startDate = dateFromDateOnly(firstDay);
  const tasks = useTasksWithStartAndEndDate({
    task_result: activeObjects(useDatabase(), Task),
    startDate,
    endDate: dateFromDateOnly(lastDay),
    isFocused: useIsFocusedNew(),
    filterParams: [{ type: FilterType.LEVEL, data: [level] }],
  });
  // A new task gets the level of the quadrant and the first day of the span, even when the span
  // covers several days. Both the header and the empty state use this.
  const add = () => taskCreateStore.show({ date: startDate, level, source: CreateTaskSource.EISENHOWER });
  return (
    <WeekTaskList
      // Other days are read from the top.
      key={`${firstDay} ${lastDay}`}
      className={css.card}
      style={{ '--c': useEisenhowerColor(level) } as CSSProperties}
      label={title}
      barrierIndex={barrierIndex}
      tasks={tasks}
      rowHeight={ROW_HEIGHT}
      renderTask={renderTask}
      ListHeaderComponent={
        <button type="button" className={`flush ${css.header}`} onClick={add}>
          <span className={css.numeral}>{useEisenhowerGreekNumber(level)}</span>
          <span className={css.title}>{title}</span>
          <IconFont name="icon_add" size={14} color="var(--sub-title)" label="添加任务" />
        </button>
      }
      ListEmptyComponent={
        <button type="button" className={`flush ${css.empty}`} aria-label={`${title} 添加任务`} onClick={add}>
          <IconFont name="state_empty" size={120} style={{ fontSize: 'min(50cqw, 80cqh)' }} />
        </button>
      }
    />
  );
}

/**
 * Kept outside the component, as it needs nothing from a quadrant.
 */
const renderTask = (task: ShownTask) => (
  <WeekDraggerCell item={task} onPressTask={openTask} showTime showBottom />
);

/**
 * The copy that is carried along takes no press, so it gets no handler.
 */
const renderFloating = (task: ShownTask) => <WeekDraggerCell item={task} showTime />;

/**
 * Within one quadrant a drop changes the order; between two it changes the level. `rows` and
 * `startIndex` belong to the list where the drag began.
 */
function finishDrag({ rows, startIndex, endIndex, barrierIndex, endBarrierIndex }: DragFinishResult): void {
  if (endBarrierIndex === barrierIndex) {
    // Null when no row stands at the start; then nothing is written and no message shows.
    const drop = sortTasksOneDay(rows, startIndex, endIndex);
    if (drop) updateSameDayTaskSorted(drop, (text2) => showToastError({ text1: '提示', text2 }));
  } else {
    // `endIndex` plays no part here: only the level is written, not the place at which the row was
    // dropped. From quadrant 0 to quadrant 2 a task goes from level 3 to LEVELS[2], which is 1.
    const dragged = rows[startIndex];
    if (dragged)
      toastIfFailed(TaskService.update(toTaskRef(dragged.data), { level: LEVELS[endBarrierIndex] }));
  }
}
