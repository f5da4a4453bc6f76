// The head of a card of the week: its day leads to all that the day holds, the button to a new task.
import type { CSSProperties } from 'react';
import { format } from 'date-fns/format';
import { isToday } from 'date-fns/isToday';
import { formatWeekDay } from '#core/dates/dateText.ts';
import { dateFromDateOnly } from '#core/dates/day.ts';
import { openTask } from '#home/openTask.ts';
import { useDiaryDays } from '#home/useDiaryDays.ts';
import { useStores } from '#services/useStores.ts';
import { useTodayUpdateContext } from '#services/useTodayUpdateContext.ts';
import { useCalendarType } from '#ui/controls/useCalendarType.ts';
import { HeartDiaryIcon } from '#ui/icons/HeartDiaryIcon.tsx';
import { IconFont } from '#ui/icons/IconFont.tsx';
import css from './WeekCellHeader.module.css';

/**
 * Both kinds of header take their sizes from here, so a card that is no day lines up with the days
 * beside it.
 */
function useSizes(): CSSProperties {
  const { weekTitle, weekDate } = useCalendarType();
  // React adds "px" to a plain number such as fontSize, but not to a custom property, so --date
  // has to bring its own unit. The cast is needed because CSSProperties doesn't know custom
  // properties.
  return { fontSize: weekTitle, '--date': `${weekDate}px` } as CSSProperties;
}

interface WeekCellHeaderProps {
  title: string;
  subTitle: string;
}

/** Of a card that is no day. */
export function WeekCellHeader({ title, subTitle }: WeekCellHeaderProps) {
  const look = useSizes();
  return (
    <header className={css.header} style={look}>
      <h2 className={css.title}>
        {title}
        <small>{subTitle}</small>
      </h2>
    </header>
  );
}

/** `date` is "YYYY-MM-DD". */
export function DayHeader({ date }: { date: string }) {
  // Two ways out of the header: the title opens the list of the day, the plus opens the form for a
  // new task.
  const { taskCreateStore, taskListStore } = useStores();
  const { weekAdd } = useCalendarType();
  const look = useSizes();
  // The set is searched by the exact text, so the date has to be in the same "YYYY-MM-DD" form as
  // its entries.
  const hasDiary = useDiaryDays().has(date);
  // Whether the day is today is worked out while rendering. Without this call, a header left on
  // screen over midnight could go on calling yesterday today.
  useTodayUpdateContext();
  // The list of the day is asked for with the text, the form for a new task with this Date.
  const day = dateFromDateOnly(date);
  // Decides three things: the data-today mark for the styles, "(今)" in place of the date, and the
  // label of the add button.
  const isPresent = isToday(day);
  return (
    <header className={css.header} data-today={isPresent} style={look}>
      <h2 className={css.title}>
        <button
          type="button"
          className="flush"
          onClick={() => taskListStore.show({ date, title: format(day, 'MM月dd日'), onPressTask: openTask })}
        >
          {formatWeekDay(day.getDay())}
          {isPresent ? (
            <small>(今)</small>
          ) : (
            <>
              <small className={css.date}>{` (${format(day, 'MM月dd')})`}</small>
              <small className={css.shortDate}>{format(day, 'MM/dd')}</small>
            </>
          )}
          {hasDiary && <HeartDiaryIcon size={14} color="var(--main)" />}
        </button>
      </h2>
      <button
        type="button"
        className={`flush ${css.add}`}
        aria-label={isPresent ? '添加今天的任务' : '添加任务'}
        onClick={() => taskCreateStore.show({ date: day })}
      >
        <IconFont name="icon_add" size={weekAdd} />
      </button>
    </header>
  );
}
