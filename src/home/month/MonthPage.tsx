// A month without an end to either side: of each day its date, its festival and the first of its tasks.
import { addMonths } from 'date-fns/addMonths';
import { isThisMonth } from 'date-fns/isThisMonth';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { dateFromDateOnly } from '#core/dates/day.ts';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { GlobalConst } from '#core/shared/GlobalConst.ts';
import { FilterButton, FilterContextContainer } from '#home/filter/FilterContextContainer.tsx';
import { PeriodTitle } from '#home/PeriodTitle.tsx';
import type { ScreenProps } from '#platform/screen/navigation/ScreenTable.ts';
import { useWatched } from '#platform/screen/window/useWatched.ts';
import { BaseStore } from '#services/BaseStore.ts';
import { NavBar } from '#services/NavBar.tsx';
import type { TabRoutes } from '#services/RootRoutes.ts';
import { screenObserver } from '#services/screenObserver.tsx';
import { useTodayUpdateContext } from '#services/useTodayUpdateContext.ts';
import { CalendarMotion } from '#ui/calendar/CalendarMotion.ts';
import { EndlessCalendar } from '#ui/calendar/EndlessCalendar.tsx';
import { WeekdayHeader } from '#ui/calendar/WeekdayHeader.tsx';
import { PaneSizeProvider } from '#ui/controls/PaneSizeProvider.tsx';
import { MonthGridPage } from './MonthGridPage.tsx';
import css from './MonthPage.module.css';

/**
 * The filter stands around the whole content because both the button in the bar and the queries of
 * each month read it. Outside of it they would get the default: no filter, and a button that opens
 * nothing.
 */
export const MonthPage = screenObserver<BaseStore, ScreenProps<TabRoutes, 'Month'>>(
  BaseStore,
  () => (
    <FilterContextContainer>
      <MonthContent />
    </FilterContextContainer>
  ),
  { showSafeBottom: false, isRoot: true },
);

const MonthContent = observer(function MonthContent() {
  // Kept free below the calendar. The pane is measured without it, so the months count only task
  // lines that fit above the tab bar.
  const tabBarHeight = useSafeAreaStore((store) => store.tabBarHeight);
  // Made once by the initialiser and kept while the page lives. The bar and the calendar share
  // this one object: the bar asks it for a month, and the calendar moves by it.
  const [months] = useState(() => new CalendarMotion(new Date()));
  // A page is given by its first day; the first seven characters of "2025-03-01" are the month
  // "2025-03".
  return (
    <>
      <MonthNavBar months={months} />
      <WeekdayHeader />
      <PaneSizeProvider className={css.months} style={{ marginBottom: tabBarHeight }}>
        <EndlessCalendar
          motion={months}
          renderPage={(firstDay) => <MonthGridPage month={firstDay.slice(0, 7)} />}
        />
      </PaneSizeProvider>
    </>
  );
});

/**
 * Reads the shown month from the motion and sends its own jumps back through it, so it needs no
 * state.
 */
function MonthNavBar({ months }: { months: CalendarMotion }) {
  // The present month is another one when the next begins.
  useTodayUpdateContext();
  // A day as "YYYY-MM-DD". Watching it draws the title again as the months move. The way back is
  // offered only while another month than the present one is shown.
  const shown = useWatched(months.shown);
  return (
    <NavBar
      style={{ background: 'none' }}
      renderLeftView={() => (
        <div className={css.left}>
          <FilterButton />
          <YearButton months={months} title="-1年" by={-12} />
        </div>
      )}
      renderTitleView={() => (
        <PeriodTitle
          title={shown.slice(0, 7)}
          wayBack={isThisMonth(dateFromDateOnly(shown)) ? undefined : '回到本月'}
          onPress={() => months.show(new Date())}
        />
      )}
      renderRightView={() => <YearButton months={months} title="+1年" by={12} />}
    />
  );
}

/** For developers. */
function YearButton({ months, title, by }: { months: CalendarMotion; title: string; by: number }) {
  // No hook stands in this component, so returning early is allowed.
  if (!GlobalConst.showTestModal) return null;
  // The month is read at the press and not at the draw, so each press counts from where the
  // calendar is by then. `by` is in months: -12 from March 2025 leads to March 2024.
  const show = () => months.show(addMonths(dateFromDateOnly(months.shown.current()), by));
  return (
    <button type="button" className={`flush ${css.year}`} onClick={show}>
      {title}
    </button>
  );
}
