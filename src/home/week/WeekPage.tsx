// A week as eight cards: its days, between which tasks can be carried, and its journal.
import { observer } from 'mobx-react-lite';
import { type KeyboardEvent, useLayoutEffect, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import { getWeekTitle } from '#core/dates/dateText.ts';
import { weekStartStore } from '#core/dates/weekStartStore.ts';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import type { ScreenProps } from '#platform/screen/navigation/ScreenTable.ts';
import { EndlessPager } from '#platform/screen/pagers/EndlessPager.tsx';
import { useWatched } from '#platform/screen/window/useWatched.ts';
import { FilterButton, FilterContextContainer } from '#home/filter/FilterContextContainer.tsx';
import { PeriodTitle } from '#home/PeriodTitle.tsx';
import { BaseStore } from '#services/BaseStore.ts';
import { NavBar } from '#services/NavBar.tsx';
import { rootNavigation, type TabRoutes } from '#services/RootRoutes.ts';
import { screenObserver } from '#services/screenObserver.tsx';
import { useTodayUpdateContext } from '#services/useTodayUpdateContext.ts';
import { CalendarMotion } from '#ui/calendar/CalendarMotion.ts';
import { IconFont } from '#ui/icons/IconFont.tsx';
import css from './WeekPage.module.css';
import { WeekScene } from './WeekScene.tsx';

/**
 * The filter's container stands around the content because both the button in the bar and the
 * pages below use the filter.
 */
export const WeekPage = screenObserver<BaseStore, ScreenProps<TabRoutes, 'Week'>>(
  BaseStore,
  () => (
    <FilterContextContainer>
      <WeekContent />
    </FilterContextContainer>
  ),
  { showSafeBottom: false, isRoot: true },
);

/**
 * One motion joins the parts: the pager moves it, the bar reads from it which week is in sight,
 * and the arrow keys and the way back to the present week set it.
 */
const WeekContent = observer(function WeekContent() {
  const tabBarHeight = useSafeAreaStore((store) => store.tabBarHeight);
  // Made once, since a new motion with each render would lose the page that the user has turned
  // to.
  const [weeks] = useState(() => new CalendarMotion(new Date(), 'week'));
  // Read here, in the observer, so that a changed setting renders again and runs the effect below.
  const { weekStartDay } = weekStartStore;
  // Weeks that begin on another day are other weeks.
  useLayoutEffect(() => weeks.show(new Date()), [weeks, weekStartDay]);
  const view = useRef<HTMLDivElement>(null);

  /** The focus goes along to the same day. */
  const turnByKey = (event: KeyboardEvent) => {
    // Undefined for any key but the two arrows. Neither way is 0, so the test below can't mistake
    // an arrow for another key.
    const way = WAY_BY_KEY[event.key];
    // With the Alt key they lead through the browser's history.
    if (!way || event.altKey) return;
    // Keeps the arrow from scrolling as well.
    event.preventDefault();
    // The place of the card that holds the focus, from 0. It is -1 when the focus is elsewhere,
    // such as in the bar: the week still turns, but no card takes the focus.
    const place = cardsInSight(view.current!).findIndex((card) => card.contains(event.target as Node));
    // Counts from the page that the pager is heading for, so quick presses add up. flushSync puts
    // the new week into the document before the next line looks for its cards. With the focus in
    // the third card, place is 2, and after the turn the first button of the new third card gets
    // it.
    flushSync(() => weeks.pages.jumpTo(weeks.pages.target + way));
    cardsInSight(view.current!)[place]?.querySelector('button')?.focus();
  };
  return (
    <div ref={view} className={css.page} onKeyDown={turnByKey}>
      <WeekNavBar weeks={weeks} />
      <div className={css.weeks} style={{ marginBottom: tabBarHeight }}>
        <EndlessPager
          motion={weeks.pages}
          renderPage={(page) => <WeekScene firstDay={weeks.firstDayOf(page)} />}
        />
      </div>
    </div>
  );
});

/**
 * Added to the page number: -1 is the week before, 1 the week after.
 */
const WAY_BY_KEY: Readonly<Record<string, number>> = { ArrowLeft: -1, ArrowRight: 1 };

/**
 * Cards are found by their section element, in the order of the document. Those within an inert
 * part are left out, so that a place counts only among cards that can take the focus.
 */
const cardsInSight = (view: HTMLElement): HTMLElement[] =>
  [...view.querySelectorAll('section')].filter((card) => !card.closest('[inert]'));

/**
 * Apart from the pager's parent, so that watching the shown week redraws the bar alone.
 */
function WeekNavBar({ weeks }: { weeks: CalendarMotion }) {
  // The present week is another one when the next begins.
  useTodayUpdateContext();
  // Without a way back the title is told so by undefined, which is the case in the present week.
  const { title, isCurrent } = getWeekTitle(useWatched(weeks.shown));
  return (
    <NavBar
      style={{ background: 'none' }}
      renderLeftView={() => <FilterButton />}
      renderTitleView={() => (
        <PeriodTitle
          title={title}
          wayBack={isCurrent ? undefined : '回到本周'}
          onPress={() => weeks.show(new Date())}
        />
      )}
      renderRightView={() => <HistoryLink />}
    />
  );
}

const HistoryLink = () => (
  <button
    type="button"
    className={`flush ${css.history}`}
    aria-label="我的周记"
    onClick={() => rootNavigation.navigate('NoteHistory')}
  >
    <IconFont name="icon_tamsel" size={20} />
    周记
  </button>
);
