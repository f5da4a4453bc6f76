import { activeObjects } from '#core/records/recordLayer.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import { UserData } from '#core/schema/UserData.ts';
import type { TaskScope } from '#tasks/queries/TaskQuery.ts';
import type { DayList } from './DayLists.ts';
import { findDayLists } from './findDayLists.ts';

/** What the views show on ascending days ("YYYY-MM-DD") right now, for code that is no component. */
export function shownDays(
  days: readonly string[],
  scope: Omit<TaskScope, 'user' | 'categoryIds'>,
): readonly DayList[] {
  const [userData] = activeObjects(currentOwner().realm, UserData);
  return findDayLists({ ...scope, categoryIds: userData?.openListIds }).on(days);
}
