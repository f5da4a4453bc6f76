// The card of one day with its tasks in short rows: in the week they can be carried away, on other pages they stay.
import { dateFromDateOnly, dayNumber } from '#core/dates/day.ts';
import { formatTime, formatWeekDay } from '#core/dates/dateText.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { Task } from '#core/schema/Task.ts';
import { openTask } from '#home/openTask.ts';
import { useDatabase } from '#platform/objectdb/useDatabase.ts';
import { useIsFocusedNew } from '#platform/screen/navigation/useNavigation.ts';
import { useStores } from '#services/useStores.ts';
import type { ShownTask } from '#tasks/observers/DayLists.ts';
import { useTasksWithDate } from '#tasks/observers/useTasksWithDays.ts';
import { WeekDraggerCell } from '#tasklist/cell/WeekDraggerCell.tsx';
import { makeTaskUniqueId } from '#tasklist/drag/positionInfo.ts';
import { WeekTaskList } from '#tasklist/drag/WeekTaskList.tsx';
import { useCalendarType } from '#ui/controls/useCalendarType.ts';
import { IconFont } from '#ui/icons/IconFont.tsx';
import css from './TamselTask.module.css';
import { DayHeader } from './WeekCellHeader.tsx';

interface DayCardProps {
  /** "YYYY-MM-DD" */
  date: string;
}

/** "周三 03月11日" */
function nameOf(date: string): string {
  // Parsed once for both parts, so the weekday and the date in the name can't differ.
  const day = dateFromDateOnly(date);
  return `${formatWeekDay(day.getDay())} ${formatTime(day, true)}`;
}

/** Stands in a `WeekDragContainer`, numbered by its day. */
export function TamselTask({ date, tasks }: DayCardProps & { tasks: readonly ShownTask[] }) {
  // The height of a row is handed to the list as a number, and TamselTaskNoDrag gives its rows the
  // same one, so a task is equally tall on both cards.
  const { weekRow } = useCalendarType();
  return (
    <WeekTaskList
      className={css.card}
      label={nameOf(date)}
      barrierIndex={dayNumber(date)}
      tasks={tasks}
      rowHeight={weekRow}
      renderTask={renderTask}
      ListHeaderComponent={<DayHeader date={date} />}
      ListEmptyComponent={<EmptyDay date={date} />}
    />
  );
}

/**
 * Outside the component, so the list gets the same function with each render. It needs nothing
 * from the card: the task is its only input.
 */
const renderTask = (task: ShownTask) => <WeekDraggerCell item={task} onPressTask={openTask} showBottom />;

/**
 * Looks up the tasks of its day itself, while TamselTask is handed them by a parent that asks for
 * the whole week at once. It needs no drag container around it, and its rows are plain elements
 * with a fixed height.
 */
export function TamselTaskNoDrag({ date }: DayCardProps) {
  const { weekRow } = useCalendarType();
  // Both hooks among these arguments run with each render, so they must not be moved behind a
  // condition.
  const tasks = useTasksWithDate({
    task_result: activeObjects(useDatabase(), Task),
    date,
    isFocused: useIsFocusedNew(),
  });
  return (
    <section className={css.card} data-plain aria-label={nameOf(date)}>
      <DayHeader date={date} />
      <div className={`scroller ${css.list}`}>
        {tasks.length === 0 && <EmptyDay date={date} />}
        {tasks.map((task) => (
          <div key={makeTaskUniqueId(task)} style={{ height: weekRow }}>
            <WeekDraggerCell item={task} onPressTask={openTask} />
          </div>
        ))}
      </div>
    </section>
  );
}

/**
 * Fills a card without tasks, on both kinds of card. The whole picture is a button that opens the
 * form for a new task with this day filled in. Its label names the day, because several empty days
 * can stand next to each other and would otherwise sound alike.
 */
function EmptyDay({ date }: DayCardProps) {
  const { taskCreateStore } = useStores();
  return (
    <button
      type="button"
      className={`flush ${css.empty}`}
      aria-label={`${nameOf(date)} 添加任务`}
      onClick={() => taskCreateStore.show({ date: dateFromDateOnly(date) })}
    >
      <IconFont name="state_empty" size={80} style={{ fontSize: 'min(60cqw, 60cqh)' }} />
    </button>
  );
}
