// The tasks of today, of the days around it and of the two weeks to come: a page for each, under a bar of tabs.
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { dateFromDateOnly, formatDateToYMD, moveDays } from '#core/dates/day.ts';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { useNavigation } from '#platform/screen/navigation/useNavigation.ts';
import { PagerMotion } from '#platform/screen/pagers/PagerMotion.ts';
import { TabPager } from '#platform/screen/pagers/TabPager.tsx';
import { useElementSize } from '#platform/screen/window/measureInWindow.ts';
import { useBatchEdit } from '#services/home/BatchEditProvider.tsx';
import { NavBarBatchEdit } from '#services/home/NavBarBatchEdit.tsx';
import type { RootRoutes } from '#services/RootRoutes.ts';
import { useStores } from '#services/useStores.ts';
import { useTodayUpdateContext } from '#services/useTodayUpdateContext.ts';
import { BottomDraggableBox } from '#ui/controls/BottomDraggableBox.tsx';
import { TabBar, TabBarType } from '#ui/tabs/TabBar.tsx';
import { ScheduleDayScene } from './ScheduleDayScene.tsx';
import css from './TodayTaskListTabs.module.css';

/** Days from today. */
const FIRST = -3;
const LAST = 14;
const OFFSETS = Array.from({ length: LAST - FIRST + 1 }, (_, index) => FIRST + index);
const TODAY = -FIRST;

const daysAroundToday = () => OFFSETS.map((offset) => formatDateToYMD(moveDays(new Date(), offset)));

/** Between the add button and the bars at the lower edge. */
const ROOM_BELOW_BUTTON = 60;

export function TodayTaskListTabs() {
  const { taskCreateStore } = useStores();
  const tabBarHeight = useSafeAreaStore((store) => store.tabBarHeight);
  const area = useRef<HTMLDivElement>(null);
  const size = useElementSize(area);
  const { days, index, choose } = useChosenDay();
  const [motion] = useState(() => new PagerMotion(index));
  useBatchEditOf(days[index]!);

  const press = (next: number) => {
    choose(next);
    // On the way to a far day there is nothing to see.
    if (Math.abs(next - index) > 1) motion.jumpTo(next);
    else void motion.turnTo(next);
  };
  return (
    <>
      <NavBarBatchEdit title="日程" />
      <div ref={area} className={css.area}>
        <div className={css.tabs}>
          <TabBar
            tabs={days.map((day, place) => ({
              index: place,
              title: place === TODAY ? '今天' : day.slice(5).replace('-', '/'),
            }))}
            type={TabBarType.L11_1_2}
            activeTab={index}
            onPressTabButton={press}
            scrollXRatio={motion.position}
            activeTextColor="var(--main-text)"
            underlineStyle={{ width: 24 }}
            renderTab={({ title, index: place }) => (
              <span className={css.day} data-past={place < TODAY}>
                {title}
              </span>
            )}
          />
        </div>
        <div className={css.pages}>
          <TabPager
            pageKeys={days}
            renderPage={(place) => <ScheduleDayScene date={days[place]!} isToday={place === TODAY} />}
            index={index}
            onIndexChange={choose}
            motion={motion}
            buildsAhead
          />
        </div>
        {size && (
          <BottomDraggableBox
            height={size.height}
            bottom={ROOM_BELOW_BUTTON + tabBarHeight}
            onPress={() => taskCreateStore.show({ date: dateFromDateOnly(days[index]!) })}
          />
        )}
      </div>
    </>
  );
}

/** The days that have a tab, and the place of the chosen one: it stays chosen overnight, and today is always the present day. */
function useChosenDay() {
  useTodayUpdateContext();
  const days = daysAroundToday();
  // None: today, whichever day that is.
  const [chosen, setChosen] = useState<string>();
  if (chosen === days[TODAY]) setChosen(undefined);
  const place = chosen ? days.indexOf(chosen) : TODAY;
  return {
    days,
    // A day that was left open for long has no tab any more.
    index: place < 0 ? TODAY : place,
    choose: (next: number) => setChosen(days[next]),
  };
}

/** The menu of the top bar leads to the tasks of that day. `day` is "YYYY-MM-DD". */
function useBatchEditOf(day: string): void {
  const batchEdit = useBatchEdit();
  const navigation = useNavigation<RootRoutes>();
  const start = useEffectEvent(() =>
    navigation.navigate('BatchEditPage', {
      source: { type: 'flat', source: 'todayTabs_date', date: day },
    }),
  );
  useEffect(() => {
    const listener = () => start();
    batchEdit.addBatchEditStartListener(listener);
    return () => batchEdit.removeBatchEditStartListener(listener);
  }, [batchEdit]);
}
