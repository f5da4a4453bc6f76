// One week of the pager. A task that is carried to another day keeps its clock time and comes first there.
import { memo } from 'react';
import { dateFromDateOnly, formatDateToYMD, moveDays } from '#core/dates/day.ts';
import { sortTasksOneDay, updateSameDayTaskSorted, updateTaskInDateFirst } from '#home/dropWrites.ts';
import { useQueryParams } from '#home/filter/FilterContextContainer.tsx';
import { TamselMiniRealm } from '#journal/cell/TamselMiniRealm.tsx';
import { useIsFocusedNew } from '#platform/screen/navigation/useNavigation.ts';
import type { ShownTask } from '#tasks/observers/DayLists.ts';
import { useTasksWithDays } from '#tasks/observers/useTasksWithDays.ts';
import { WeekDraggerCell } from '#tasklist/cell/WeekDraggerCell.tsx';
import { type DragFinishResult, WeekDragContainer } from '#tasklist/drag/WeekDragContainer.tsx';
import { showToastError } from '#ui/overlays/showToast.ts';
import { TamselTask } from './TamselTask.tsx';
import css from './WeekScene.module.css';

/** `firstDay` is "YYYY-MM-DD". */
export const WeekScene = memo(function WeekScene({ firstDay }: { firstDay: string }) {
  const first = dateFromDateOnly(firstDay);
  const days = Array.from({ length: 7 }, (_, place) => formatDateToYMD(moveDays(first, place)));
  const tasks = useTasksWithDays({ days, isFocused: useIsFocusedNew(), filterParams: useQueryParams() });
  return (
    <WeekDragContainer className={css.week} renderFloating={renderFloating} onDragFinished={finishDrag}>
      {days.map((day, place) => (
        <TamselTask key={day} date={day} tasks={tasks[place]!} />
      ))}
      <TamselMiniRealm firstDay={firstDay} />
    </WeekDragContainer>
  );
});

const renderFloating = (task: ShownTask) => <WeekDraggerCell item={task} />;

const tellFailure = (text2: string) => showToastError({ text1: '提示', text2 });

/** A list's number names its day, so a task lands where it was let go, whatever the week shows by then. */
function finishDrag({ rows, startIndex, endIndex, barrierIndex, endBarrierIndex }: DragFinishResult): void {
  if (endBarrierIndex === barrierIndex) {
    const drop = sortTasksOneDay(rows, startIndex, endIndex);
    if (drop) updateSameDayTaskSorted(drop, tellFailure);
  } else {
    const dragged = rows[startIndex];
    if (dragged) updateTaskInDateFirst(dragged, moveDays(DAY_0, endBarrierIndex), tellFailure);
  }
}

/** Of `dayNumber`, which numbers the lists. */
const DAY_0 = new Date(1970, 0, 1);
