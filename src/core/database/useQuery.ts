// The present records of a class, live: the screen is drawn again when they change.
import { activeObjects } from '#core/records/recordLayer.ts';
import type { Results } from '#platform/objectdb/Results.ts';
import type { AnyModel, Instance } from '#platform/objectdb/schema.ts';
import { useDatabase } from '#platform/objectdb/useDatabase.ts';
import { useResults } from '#platform/objectdb/useResults.ts';

export function useQuery<M extends AnyModel>(modelClass: M): Results<Instance<M>> {
  return useResults(activeObjects(useDatabase(), modelClass));
}
