// The tasks of today, of the days around it and of the two weeks to come: a page for each, under a bar of tabs.
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { formatDateToYMD, moveDays } from '#core/dates/day.ts';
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
const KEYS = OFFSETS.map((offset) => `day_${offset}`);
const TODAY = -FIRST;

const daysAroundToday = () => OFFSETS.map((offset) => moveDays(new Date(), offset));

/** Between the add button and the bars at the lower edge. */
const ROOM_BELOW_BUTTON = 60;

export function TodayTaskListTabs() {
  const { taskCreateStore } = useStores();
  const tabBarHeight = useSafeAreaStore((store) => store.tabBarHeight);
  const area = useRef<HTMLDivElement>(null);
  const size = useElementSize(area);
  const [index, setIndex] = useState(TODAY);
  const [motion] = useState(() => new PagerMotion(TODAY));
  useTodayUpdateContext();
  const days = daysAroundToday();
  useBatchEditOf(days[index]!);

  const press = (next: number) => {
    setIndex(next);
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
              title: place === TODAY ? '今天' : formatDateToYMD(day).slice(5).replace('-', '/'),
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
            pageKeys={KEYS}
            renderPage={(place) => (
              <ScheduleDayScene date={formatDateToYMD(days[place]!)} isToday={place === TODAY} />
            )}
            index={index}
            onIndexChange={setIndex}
            motion={motion}
            buildsAhead
          />
        </div>
        {size && (
          <BottomDraggableBox
            height={size.height}
            bottom={ROOM_BELOW_BUTTON + tabBarHeight}
            onPress={() => taskCreateStore.show({ date: days[index] })}
          />
        )}
      </div>
    </>
  );
}

/** The menu of the top bar leads to the tasks of that day. */
function useBatchEditOf(day: Date): void {
  const batchEdit = useBatchEdit();
  const navigation = useNavigation<RootRoutes>();
  const start = useEffectEvent(() =>
    navigation.navigate('BatchEditPage', {
      source: { type: 'flat', source: 'todayTabs_date', date: formatDateToYMD(day) },
    }),
  );
  useEffect(() => {
    const listener = () => start();
    batchEdit.addBatchEditStartListener(listener);
    return () => batchEdit.removeBatchEditStartListener(listener);
  }, [batchEdit]);
}
