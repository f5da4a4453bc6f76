// The tasks of today, of any other day or of this week, in four quadrants.
import { observer } from 'mobx-react-lite';
import { useDeferredValue, useState } from 'react';
import { formatDateToYMD, moveDays } from '#core/dates/day.ts';
import { weekStartStore } from '#core/dates/weekStartStore.ts';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { CalendarBackdrop } from '#home/calendar/CalendarBackdrop.tsx';
import { useWatched } from '#platform/screen/window/useWatched.ts';
import { HomeNavBar } from '#services/home/HomeNavBar.tsx';
import { useTodayUpdateContext } from '#services/useTodayUpdateContext.ts';
import { CalendarMotion } from '#ui/calendar/CalendarMotion.ts';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { PopMenuCard, PopMenuItem } from '#ui/menus/PopMenuCard.tsx';
import { BarMenuButton } from '#ui/menus/SmartPopButton.tsx';
import { EisenhowerFull } from './EisenhowerFull.tsx';
import { eisenhowerStore, EisenhowerType } from './eisenhowerStore.ts';
import { EisenhowerWeekCausoul } from './EisenhowerWeekCausoul.tsx';
import css from './HomeEisenhower.module.css';

/**
 * The store holds the mode and local state holds the chosen day. daysOf makes a first and a last
 * day of the two, and the quadrants get nothing but this range. The week strip, the month calendar
 * and the button in the title all write the same selectedDate.
 */
export const HomeEisenhower = observer(function HomeEisenhower() {
  const { eisenhowerType: type } = eisenhowerStore;
  const tabBarHeight = useSafeAreaStore((store) => store.tabBarHeight);
  // Kept while the mode changes, but only the calendar mode reads it for the range.
  const [selectedDate, setSelectedDate] = useState(() => new Date());
  const [isCalendarOpen, setIsCalendarOpen] = useState(false);
  // One motion for the month calendar and its title, so that the title can name the month in
  // sight. It doesn't follow selectedDate by itself: showCalendar and showToday have to move it.
  const [months] = useState(() => new CalendarMotion(selectedDate));
  // "今天" and "本周" are others when the day ends.
  useTodayUpdateContext();
  const isCalendarMode = type === EisenhowerType.CALENDAR;
  // Called while rendering, so that the observer notices a new first day of the week.
  const days = daysOf(type, selectedDate);
  // The choice shows at once, whatever time four lists take.
  const firstDay = useDeferredValue(days[0]);
  // Both ends are deferred in the same render, so they change together and the lists don't get the
  // start of one range with the end of another. They are strings: a render that yields the same
  // days starts no second one.
  const lastDay = useDeferredValue(days[1]);

  // The calendar may have been left on another month, so it goes to the chosen day before it
  // opens. Closing doesn't move it.
  const showCalendar = (flag: boolean) => {
    if (flag) months.show(selectedDate);
    setIsCalendarOpen(flag);
  };
  // Works with the calendar open or closed and leaves it so. One reading of the clock serves the
  // motion and the state, so that both mean the same day.
  const showToday = () => {
    const now = new Date();
    months.show(now);
    setSelectedDate(now);
  };
  // Choosing the calendar mode keeps the chosen day and whether the calendar is open. The other
  // modes close it, because the quadrants are inert while it is open, and put the day back to
  // today, where the calendar mode then starts the next time.
  const selectType = (chosen: EisenhowerType) => {
    eisenhowerStore.setEisenhowerType(chosen);
    if (chosen === EisenhowerType.CALENDAR) return;
    setIsCalendarOpen(false);
    setSelectedDate(new Date());
  };

  return (
    <div className={css.page}>
      <HomeNavBar
        renderTitleView={() =>
          isCalendarMode ? (
            <MonthTitle
              months={months}
              selectedDate={selectedDate}
              isOpen={isCalendarOpen}
              onToggle={() => showCalendar(!isCalendarOpen)}
              onPressToday={showToday}
            />
          ) : (
            <h1 className={css.title}>{type === EisenhowerType.WEEK ? '本周' : '今天'}</h1>
          )
        }
        renderRightView={() => <MoreButton onSelect={selectType} />}
      />
      <div className={css.body}>
        <div className={css.content} style={{ paddingBottom: tabBarHeight }} inert={isCalendarOpen}>
          {isCalendarMode && (
            <EisenhowerWeekCausoul selectedDate={selectedDate} updateSelectedDate={setSelectedDate} />
          )}
          <EisenhowerFull firstDay={firstDay} lastDay={lastDay} />
        </div>
        <CalendarBackdrop
          isShown={isCalendarOpen}
          motion={months}
          selectedDate={selectedDate}
          showBgYearMonth={false}
          onPressDate={(date) => {
            // This showCalendar still holds the day chosen before. That does no harm, since it
            // reads the day only when it opens.
            setSelectedDate(date);
            showCalendar(false);
          }}
          onPressBackdrop={() => showCalendar(false)}
        />
      </div>
    </div>
  );
});

/**
 * The first and the last day to show, "YYYY-MM-DD". Read in a MobX observer: the week begins on another day when the user
 * chooses so.
 */
function daysOf(type: EisenhowerType, selectedDate: Date): [first: string, last: string] {
  // Read once for both ends of the week. With two readings, midnight between them could make the
  // range a day too long.
  const now = new Date();
  // Today and the calendar mode both show a single day, so the first and the last are the same.
  if (type !== EisenhowerType.WEEK) {
    const day = formatDateToYMD(type === EisenhowerType.CALENDAR ? selectedDate : now);
    return [day, day];
  }
  // Days since the week began, 0 to 6. The 7 is added because % keeps the sign of a negative
  // number. On a Sunday (0) in a week that starts on Monday (1) this is (0 - 1 + 7) % 7 = 6, so
  // the range runs from six days ago to today. On a Wednesday (3) it is 2, and the range runs from
  // two days ago to four days ahead.
  const daysBefore = (now.getDay() - weekStartStore.weekStartDay + 7) % 7;
  return [formatDateToYMD(moveDays(now, -daysBefore)), formatDateToYMD(moveDays(now, 6 - daysBefore))];
}

interface MonthTitleProps {
  months: CalendarMotion;
  selectedDate: Date;
  /** The calendar is open: then its month counts. */
  isOpen: boolean;
  onToggle: () => void;
  onPressToday: () => void;
}

function MonthTitle({ months, selectedDate, isOpen, onToggle, onPressToday }: MonthTitleProps) {
  // Watched even while the calendar is closed, since a hook can't be called on a condition.
  const shown = useWatched(months.shown);
  // The first seven characters are the year and the month: "2024-05-17" gives "2024-05". Closed,
  // the title keeps to the chosen day, wherever the calendar was left.
  const month = (isOpen ? shown : formatDateToYMD(selectedDate)).slice(0, 7);
  return (
    <div className={css.title}>
      <h1>
        <button type="button" className={`flush ${css.toggle}`} aria-expanded={isOpen} onClick={onToggle}>
          {month}
          <IconFont name="icon_down" size={16} style={{ rotate: isOpen ? undefined : '180deg' }} />
        </button>
      </h1>
      <button type="button" className={`small ${css.today}`} onClick={onPressToday}>
        今
      </button>
    </div>
  );
}

const MoreButton = ({ onSelect }: { onSelect: (type: EisenhowerType) => void }) => (
  <BarMenuButton renderPopView={() => <EisenhowerMoreFloating onSelect={onSelect} />} />
);

/**
 * The menu shows them in this order.
 */
const MODES = [
  { type: EisenhowerType.TODAY, title: '今日' },
  { type: EisenhowerType.CALENDAR, title: '日历' },
  { type: EisenhowerType.WEEK, title: '本周' },
];

/**
 * Marks the mode that the store holds. A press only reports the type: selectType writes the store,
 * because it has to set the day and the calendar along with it.
 */
const EisenhowerMoreFloating = ({ onSelect }: { onSelect: (type: EisenhowerType) => void }) => (
  <PopMenuCard>
    {MODES.map(({ type, title }) => (
      <PopMenuItem
        key={type}
        title={title}
        color={type === eisenhowerStore.eisenhowerType ? 'var(--main-text)' : undefined}
        onPress={() => onSelect(type)}
      />
    ))}
  </PopMenuCard>
);
