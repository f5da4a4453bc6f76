// The title of the page that the home tab shows; empty where the page brings its own.
import { formatTime, formatWeekDay } from '#core/dates/dateText.ts';
import { HomeDrawerType } from '#core/constants.ts';
import { TaskCategory } from '#core/schema/TaskCategory.ts';
import { useObserved } from '#core/useObserved.ts';
import { useObject } from '#platform/objectdb/useObject.ts';
import { useDrawerContext } from './useDrawerContext.ts';
import { useTodayUpdateContext } from './useTodayUpdateContext.ts';

/**
 * Types without an entry fall through to the title of the chosen list, and then to the empty text.
 */
const TITLES: Partial<Record<HomeDrawerType, string>> = {
  [HomeDrawerType.collection]: '收集箱',
  [HomeDrawerType.anniversary]: '纪念日',
  [HomeDrawerType.diary]: '日记',
};

export function useDrawerType(): string {
  const drawer = useDrawerContext();
  const { type } = useObserved(() => drawer.drawerType);
  // Looked up whatever the type is, because hooks must run in the same order on each render.
  const list = useObject(TaskCategory, drawer.listId ?? '');
  // The result is not used; the call is there for its subscription, as the date in `describeToday`
  // is worked out only while rendering.
  useTodayUpdateContext();

  // Comes before the table because this title depends on the clock and can't be a constant.
  if (type === HomeDrawerType.today) return describeToday();
  return TITLES[type] ?? list?.title ?? '';
}

/** "周五 · 03月07日" */
function describeToday(): string {
  const today = new Date();
  return `${formatWeekDay(today.getDay())} · ${formatTime(today, true)}`;
}
