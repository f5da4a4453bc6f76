// The tasks of one day as cards, on its page of the schedule.
import { memo, useRef } from 'react';
import { Virtualizer } from 'virtua';
import { dateFromDateOnly } from '#core/dates/day.ts';
import { TaskType } from '#core/dates/getDateStr.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { useObserved } from '#core/screen/useObserved.ts';
import { Task } from '#core/schema/Task.ts';
import { DayDiaryCard } from '#diary/DayDiaryCard.tsx';
import { openTask } from '#home/openTask.ts';
import { TaskListCell } from '#home/TaskListCell.tsx';
import { useDatabase } from '#platform/objectdb/useDatabase.ts';
import { useIsFocusedNew } from '#platform/screen/navigation/useNavigation.ts';
import { useElementSize } from '#platform/screen/window/measureInWindow.ts';
import { rootNavigation } from '#services/RootRoutes.ts';
import { useStores } from '#services/useStores.ts';
import { useTodayUpdateContext } from '#services/useTodayUpdateContext.ts';
import { useExpiredTaskCount } from '#tasks/observers/useExpiredTask.ts';
import { useTasksWithDate } from '#tasks/observers/useTasksWithDays.ts';
import { makeTaskUniqueId } from '#tasklist/drag/positionInfo.ts';
import { FadingBottom } from '#tasklist/sections/FadingBottom.tsx';
import { EmptyView } from '#ui/controls/EmptyView.tsx';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { TaskCount } from './DayTaskList.tsx';
import css from './ScheduleDayScene.module.css';

/**
 * Builds the page of one day: a block with the overdue notice, the diary card and the count, then
 * either an empty view or the virtualized cards. The block above and the cards share one scroller,
 * so the block's measured height is passed on to the virtualizer. The height of the tab bar goes
 * into both the fading edge and the padding at the end.
 */
interface ScheduleDaySceneProps {
  /** "YYYY-MM-DD" */
  date: string;
  isToday: boolean;
}

/** Free below the last card, where the add button stands. */
const ROOM_BELOW = 80;

/**
 * Both props are plain values, so a pager that renders again with the same day leaves this page
 * alone. Its own hooks still bring changes in.
 */
export const ScheduleDayScene = memo(function ScheduleDayScene({ date, isToday }: ScheduleDaySceneProps) {
  const { taskCreateStore, featureConfigStore } = useStores();
  const hasDiary = useObserved(() => featureConfigStore.showDiaryCardInTaskList);
  // Added to the room for the button: with a bar of 50, the list ends with 130 of padding, and the
  // last card can be scrolled clear of both.
  const tabBarHeight = useSafeAreaStore((store) => store.tabBarHeight);
  // The query is told whether this screen has the focus, and so is the one for overdue tasks
  // below.
  const tasks = useTasksWithDate({
    task_result: activeObjects(useDatabase(), Task),
    date,
    isFocused: useIsFocusedNew(),
  });
  // Measured rather than computed, because the notice and the diary card come and go.
  const top = useRef<HTMLDivElement>(null);
  // The virtualizer works out from the scroll offset which cards are in sight, and needs to know
  // how far down they begin. Before the first measurement that is 0.
  const heightAbove = useElementSize(top)?.height ?? 0;
  return (
    <FadingBottom bottomInset={tabBarHeight}>
      <div className={`scroller ${css.list}`} style={{ paddingBottom: ROOM_BELOW + tabBarHeight }}>
        <div ref={top} className={css.above}>
          {isToday && <Overdue />}
          {hasDiary && <DayDiaryCard date={date} />}
          <div className={css.count}>
            <TaskCount tasks={tasks} />
          </div>
        </div>
        {tasks.length === 0 ? (
          <EmptyView
            height="max(200px, 100% - 120px)"
            tips={`${date} 暂无任务`}
            onPress={() => taskCreateStore.show({ date: dateFromDateOnly(date) })}
            hideOnWallpaper
          />
        ) : (
          <Virtualizer data={tasks} startMargin={heightAbove}>
            {(task) => (
              <div key={makeTaskUniqueId(task)} className={css.card}>
                <TaskListCell task={task} type={TaskType.today} onPress={openTask} />
              </div>
            )}
          </Virtualizer>
        )}
      </div>
    </FadingBottom>
  );
});

/** Leads to what was left undone before today. */
function Overdue() {
  // This count goes into the query, so the overdue tasks are looked up with a new value when the
  // day's update arrives.
  const { refreshCnt } = useTodayUpdateContext();
  const count = useExpiredTaskCount(activeObjects(useDatabase(), Task), refreshCnt, useIsFocusedNew());
  // With nothing overdue the notice takes no room. The return comes after the hooks, whose order
  // must not change between renders.
  if (count === 0) return null;
  return (
    <button type="button" className={css.overdue} onClick={() => rootNavigation.navigate('ExpiredTasksPage')}>
      <span className={css.notice}>
        你有 <b>{count}</b> 个过期任务待处理
      </span>
      <IconFont name="icon_right" size={16} color="var(--gray)" />
    </button>
  );
}
