// Hooks over the engine. Records are also observable: an observer component that reads one renders again when it changes.
import { createContext, useCallback, useContext, useSyncExternalStore } from 'react'
import { createAtom, transaction, _isComputingDerivation, type IAtom } from 'mobx'
import { tracker, type Database, type Results } from './db.ts'
import type { AnyModel, Instance } from './schema.ts'

export const PRESENT = 'docStatus<=90 OR docStatus=NULL'
const Context = createContext<Database | null>(null)
export const DatabaseProvider = Context.Provider
export const useDatabase = (): Database => useContext(Context)!

/** Follows any live collection; a new object after each change of the set or of a record in it. */
export function useResults<T>(r: Results<T>): Results<T> {
  const subscribe = useCallback((f: () => void) => r.subscribe(() => f()), [r._view])
  return useSyncExternalStore(subscribe, () => r.current())
}
export const useQuery = <M extends AnyModel>(m: M, query?: string, ...args: unknown[]): Results<Instance<M>> => {
  const all = useDatabase().objects(m).filtered(PRESENT)
  return useResults(query ? all.filtered(query, ...args) : all)
}
export const useObject = <M extends AnyModel>(m: M, id: string): Instance<M> | null =>
  useResults(useDatabase().objects(m).filtered('_id == $0', id)).items[0] ?? null

export function observeRecords() {
  tracker.read = r => { if (_isComputingDerivation()) ((r._atom ??= createAtom(r._s.name)) as IAtom).reportObserved() }
  tracker.wrote = rs => transaction(() => { for (const r of rs) (r._atom as IAtom | undefined)?.reportChanged() })
}
