// The preference record of a user, live; null until the server has delivered it.
import { activeObjects } from '#core/records/recordLayer.ts';
import { Preference } from '#core/schema/Preference.ts';
import type { User } from '#core/schema/User.ts';
import { SharedCommon } from '#core/shared/SharedCommon.ts';
import { useDatabase } from '#platform/objectdb/useDatabase.ts';
import { useResults } from '#platform/objectdb/useResults.ts';

export function usePref(user: User | null = SharedCommon.user): Preference | null {
  const all = activeObjects(useDatabase(), Preference);
  const own = user ? all.filtered('createdBy == $0', user) : all.filtered('FALSEPREDICATE');
  return useResults(own).items[0] ?? null;
}
