// Records for components, live: the screen is drawn again when they change.
import { activeObjects } from '#core/records/recordLayer.ts';
import { Preference } from '#core/schema/Preference.ts';
import { SharedCommon } from '#core/shared/SharedCommon.ts';
import type { Results } from '#platform/objectdb/Results.ts';
import type { AnyModel, Instance } from '#platform/objectdb/schema.ts';
import { useDatabase, useResults } from '#platform/objectdb/useDatabase.ts';

/** The present records of a class. */
export function useQuery<M extends AnyModel>(modelClass: M): Results<Instance<M>> {
  return useResults(activeObjects(useDatabase(), modelClass));
}

/** The preference record of the signed-in user; null until the server has delivered it. */
export function usePref(): Preference | null {
  const { user } = SharedCommon;
  const all = activeObjects(useDatabase(), Preference);
  const own = user ? all.filtered('createdBy == $0', user) : all.filtered('FALSEPREDICATE');
  return useResults(own).items[0] ?? null;
}
