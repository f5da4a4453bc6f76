// The open database, its records and its collections in components.
import { createContext, useCallback, useContext, useSyncExternalStore } from 'react';
import type { Database } from './Database.ts';
import type { Results } from './Results.ts';
import type { AnyModel, Instance } from './schema.ts';

const DatabaseContext = createContext<Database | null>(null);

/** Gives the components below it the open database. */
export const DatabaseProvider = DatabaseContext.Provider;

/** The open database of the nearest provider. */
export function useDatabase(): Database {
  const database = useContext(DatabaseContext);
  if (!database) throw new Error('useDatabase needs a DatabaseProvider above it');
  return database;
}

/** Follows a live collection: gives another collection object after each change of the collection or of a record in it. */
export function useResults<Item>(results: Results<Item>): Results<Item> {
  const { $set: set } = results;
  const subscribe = useCallback(
    (onChange: () => void) => set.records.store.notifier.subscribe(set, onChange, false),
    [set],
  );
  return useSyncExternalStore(subscribe, () => results.current());
}

/** Follows one record by key; null while there is none. A record that is only marked as deleted is given too. */
export function useObject<M extends AnyModel>(model: M, id: string): Instance<M> | null {
  return useResults(useDatabase().objects(model).filtered('_id == $0', id)).items[0] ?? null;
}
