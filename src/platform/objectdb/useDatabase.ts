import { useContext } from 'react';
import type { Database } from './Database.ts';
import { DatabaseContext } from './DatabaseProvider.ts';

/** The open database of the nearest provider. */
export function useDatabase(): Database {
  const database = useContext(DatabaseContext);
  if (!database) throw new Error('useDatabase needs a DatabaseProvider above it');
  return database;
}
