import type { AnyModel, Instance } from './schema.ts';
import { useDatabase } from './useDatabase.ts';
import { useResults } from './useResults.ts';

/** Follows one record by key; null while there is none. A record that is only marked as deleted is given too. */
export function useObject<M extends AnyModel>(model: M, id: string): Instance<M> | null {
  return useResults(useDatabase().objects(model).filtered('_id == $0', id)).items[0] ?? null;
}
