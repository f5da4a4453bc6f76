// A series as a year of months: which days it falls on, and what became of each.
import { observer } from 'mobx-react-lite';
import { useMemo, useState } from 'react';
import { Virtualizer } from 'virtua';
import { useCalendarDates } from '#core/dates/calendarDates.ts';
import { dateFromDateOnly, endOfDay, formatDateToYMD } from '#core/dates/day.ts';
import { getRecurringEndDate, getRecurringStartDateOnly } from '#core/dates/taskDay.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import type { RecurringTask } from '#core/schema/RecurringTask.ts';
import { Task } from '#core/schema/Task.ts';
import { GlobalConst } from '#core/shared/GlobalConst.ts';
import { useDatabase, useResults } from '#platform/objectdb/useDatabase.ts';
import { useTodayUpdateContext } from '#services/useTodayUpdateContext.ts';
import type { TaskNavigation } from '#taskedit/detail/useTaskWithLoading.ts';
import { useTaskView } from '#tasks/observers/useTaskView.ts';
import { snapshotAllTasks, type TaskSnapshot } from '#tasks/queries/TaskQuery.ts';
import { getTasksForRecurringTaskInRange, type VirtualTask } from '#tasks/recurring/virtualOccurrences.ts';
import { TaskStatus } from '#tasks/taskStatus.ts';
import { withEntityTask } from '#tasks/withEntityTask.ts';
import { DayCell, DayGrid } from '#ui/calendar/DayGrid.tsx';
import { WeekdayHeader } from '#ui/calendar/WeekdayHeader.tsx';
import { PressableOpacity } from '#ui/controls/PressableOpacity.tsx';
import { ReadableWidth } from '#ui/controls/ReadableWidth.tsx';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { ChevronLeftIcon, ChevronRightIcon } from '#ui/icons/outlineIcons.ts';
import { LoadingView } from '#ui/overlays/Loading.tsx';
import css from './RecurringCalendarPreview.module.css';

type Occurrence = TaskSnapshot | VirtualTask;
/** By day, "YYYY-MM-DD". */
type Occurrences = ReadonlyMap<string, Occurrence>;

interface RecurringCalendarPreviewProps {
  rule: RecurringTask;
  /** While it can't be seen, it works nothing out. */
  isVisible: boolean;
  navigation: TaskNavigation;
}

/** A series without an end is shown for so many years from now. */
const YEARS_AHEAD = 10;

export const RecurringCalendarPreview = observer(function RecurringCalendarPreview({
  rule,
  isVisible,
  navigation,
}: RecurringCalendarPreviewProps) {
  const [wasVisible, setWasVisible] = useState(isVisible);
  if (isVisible && !wasVisible) setWasVisible(true);
  const { first, last } = useSpan(rule);
  const [thisYear] = useState(() => new Date().getFullYear());
  const [year, setYear] = useState(() => Math.max(thisYear, yearOf(first)));
  const lastYear = last ? yearOf(last) : thisYear + YEARS_AHEAD;
  return (
    <ReadableWidth style={{ display: 'flex', flexDirection: 'column', height: '100%' }}>
      <div className={css.years}>
        <PressableOpacity
          className="icon-button"
          aria-label="上一年"
          disabled={year <= yearOf(first)}
          onPress={() => setYear(year - 1)}
        >
          <ChevronLeftIcon size={20} color="currentColor" />
        </PressableOpacity>
        <span aria-live="polite">{`${year}年`}</span>
        <PressableOpacity
          className="icon-button"
          aria-label="下一年"
          disabled={year >= lastYear}
          onPress={() => setYear(year + 1)}
        >
          <ChevronRightIcon size={20} color="currentColor" />
        </PressableOpacity>
      </div>
      <ul className={css.legend}>
        <li>
          <Mark status={TaskStatus.Normal} />
          未完成
        </li>
        <li>
          <Mark status={TaskStatus.Finished} />
          已完成
        </li>
        <li>
          <Mark status={TaskStatus.Abandoned} />
          已放弃
        </li>
      </ul>
      <div className={css.room}>
        {wasVisible ? (
          <Year
            rule={rule}
            year={year}
            first={first}
            last={last}
            isVisible={isVisible}
            onPressTask={(task) =>
              withEntityTask(task, ({ _id }) => navigation.navigate('TaskDetail', { taskid: _id }))
            }
          />
        ) : (
          <LoadingView />
        )}
      </div>
    </ReadableWidth>
  );
});

/** Days, "YYYY-MM-DD". */
interface Span {
  first: string;
  /** null for a series without an end. */
  last: string | null;
}

/** With the days that somebody ticked or wrote on before the series was made shorter. */
function useSpan(rule: RecurringTask): Span {
  const tasks = activeObjects(useDatabase(), Task);
  const own = tasks.filtered('recurringTaskId == $0 AND status != 9 AND generatedAt != null', rule._id);
  const stored = useResults(own.sorted('generatedAt')).items;
  const start = getRecurringStartDateOnly(rule)!;
  const endDate = getRecurringEndDate(rule);
  const end = endDate && formatDateToYMD(endDate);
  const dayOf = (task?: Task) => (task ? formatDateToYMD(task.generatedAt!) : start);
  const [first, last] = [dayOf(stored[0]), dayOf(stored.at(-1))];
  return { first: first < start ? first : start, last: end && last > end ? last : end };
}

const yearOf = (day: string): number => Number(day.slice(0, 4));

/** "YYYY-MM" of each month of the year that the series touches. */
const monthsOf = (year: number, { first, last }: Span): string[] =>
  Array.from({ length: 12 }, (_, month) => formatDateToYMD(new Date(year, month, 1)).slice(0, 7)).filter(
    (month) => month >= first.slice(0, 7) && (!last || month <= last.slice(0, 7)),
  );

interface YearProps extends Span {
  rule: RecurringTask;
  year: number;
  isVisible: boolean;
  onPressTask: (task: Occurrence) => void;
}

function Year({ rule, year, first, last, isVisible, onPressTask }: YearProps) {
  const occurrences = useOccurrences(rule, year, isVisible);
  return (
    <div className={`scroller ${css.months}`}>
      <Virtualizer>
        {monthsOf(year, { first, last }).map((month) => (
          <Month
            key={month}
            month={month}
            first={first}
            last={last}
            occurrences={occurrences}
            onPressTask={onPressTask}
          />
        ))}
      </Virtualizer>
    </div>
  );
}

function useOccurrences(rule: RecurringTask, year: number, isVisible: boolean): Occurrences {
  const database = useDatabase();
  const read = useMemo(() => {
    const stored = activeObjects(database, Task).filtered('recurringTaskId == $0 AND status != 9', rule._id);
    const [first, last] = [new Date(year, 0, 1), endOfDay(new Date(year, 11, 31))];
    return () => getTasksForRecurringTaskInRange(rule, snapshotAllTasks(stored), first, last);
  }, [database, rule, year]);
  return useTaskView(read, isVisible);
}

interface MonthProps extends Span {
  /** "YYYY-MM" */
  month: string;
  occurrences: Occurrences;
  onPressTask: (task: Occurrence) => void;
}

const Month = observer(function Month({ month, first, last, occurrences, onPressTask }: MonthProps) {
  useTodayUpdateContext();
  const today = formatDateToYMD(new Date());
  const days = useCalendarDates(month).map(({ day }) => day);
  return (
    <section className={css.month}>
      <h2>{`${Number(month.slice(5))}月`}</h2>
      <div className={css.weekdays}>
        <WeekdayHeader />
      </div>
      <div style={{ aspectRatio: 7 / (days.length / 7) }}>
        <DayGrid
          days={days}
          renderDay={(day) => {
            const isOutside = !day.startsWith(month) || day < first || (last !== null && day > last);
            const task = day.startsWith(month) ? occurrences.get(day) : undefined;
            return (
              <DayCell
                key={day}
                day={day}
                isToday={day === today && day.startsWith(month)}
                className={css.day}
                data-outside={isOutside || undefined}
                aria-disabled={!task}
                onClick={task && (() => onPressTask(task))}
              >
                <span className={css.number}>
                  {day === today && day.startsWith(month) ? '今' : dateFromDateOnly(day).getDate()}
                </span>
                <Mark status={task?.status} isVirtual={task && 'isVirtual' in task} />
              </DayCell>
            );
          }}
        />
      </div>
    </section>
  );
});

interface MarkProps {
  /** Without one the mark only keeps its room. */
  status?: number | null;
  isVirtual?: boolean;
}

const Mark = ({ status, isVirtual }: MarkProps) => (
  <span className={css.mark} data-status={status} data-virtual={isVirtual && GlobalConst.showTestModal}>
    {status === TaskStatus.Abandoned && <IconFont name="icon_error" size={8} />}
  </span>
);
