// The present month with sample tasks as bars.
import { useCalendarDates } from '#core/dates/calendarDates.ts';
import { formatDateToYMD } from '#core/dates/day.ts';
import { weekStartStore } from '#core/dates/weekStartStore.ts';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { MiniPadFrame, MiniPhone, type MiniScreenProps } from './MiniFrame.tsx';
import css from './MiniMonth.module.css';

/**
 * Draws the month that holds today as a grid of seven columns, with bars painted as cell
 * backgrounds instead of elements. Today's date string drives it all: its month part picks the
 * dates, and comparing strings marks today and the days outside the month. The names start at
 * Sunday, index 0, and are rotated by the chosen first weekday: with 1, the columns run from 一 to
 * 日.
 */
const WEEKDAYS = ['日', '一', '二', '三', '四', '五', '六'];

const getToday = () => formatDateToYMD(new Date());

export function MiniMonth({ layout = 'phone', ...frame }: MiniScreenProps) {
  const isPad = layout === 'pad';
  const Frame = isPad ? MiniPadFrame : MiniPhone;
  // Cells take one, two or three of these heights in turn by index: 20, 40, 60 pixels on a phone
  // and 14, 28, 42 on a pad.
  const taskHeight = isPad ? 14 : 20;
  const today = getToday();
  const month = today.slice(0, 7);
  const dates = useCalendarDates(month);
  const { weekStartDay } = weekStartStore;
  return (
    <Frame {...frame} tab="month">
      <div className={isPad ? css.pad : css.phone}>
        <div className={css.bar}>
          {!isPad && <IconFont name="icon_filter" size={20} />}
          <span className={css.month}>{month}</span>
        </div>
        <div className={css.names}>
          {WEEKDAYS.map((_, column) => (
            <span key={column}>{WEEKDAYS[(weekStartDay + column) % 7]}</span>
          ))}
        </div>
        <div className={css.grid} style={{ gridTemplateRows: `repeat(${dates.length / 7}, 1fr)` }}>
          {dates.map(({ day }, index) => (
            <div
              key={day}
              className={css.day}
              data-today={day === today || undefined}
              data-outside={!day.startsWith(month) || undefined}
              style={{ backgroundSize: `calc(100% - 4px) ${((index % 3) + 1) * taskHeight}px, 100% 28px` }}
            >
              {Number(day.slice(-2))}
            </div>
          ))}
        </div>
      </div>
    </Frame>
  );
}
