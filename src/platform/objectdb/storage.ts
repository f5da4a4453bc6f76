// IndexedDB behind the Storage port: one object store for all classes, key = ordinal, value = entry. The IndexedDB version never changes.
import { deleteDB, openDB, unwrap } from 'idb'
import type { Entry, Storage } from './db.ts'

/** One window owns a database; a lock is released by the browser even when the window is killed. */
async function own(name: string): Promise<() => void> {
  return new Promise((ok, no) => void navigator.locks.request('db:' + name, { ifAvailable: true }, l =>
    l ? new Promise<void>(release => ok(release)) : no(new Error('IN_USE'))).catch(no))
}
export async function indexedDb(name: string, durability: 'strict' | 'relaxed' = 'strict'): Promise<Storage> {
  const release = await own(name)
  const db = await openDB(name, 1, { upgrade: d => void d.createObjectStore('records'), blocking: () => db.close() }).catch(e => { release(); throw e })
  const raw = unwrap(db) // plain requests: no promise per record, no stray rejections
  return {
    load: () => db.getAll('records') as Promise<Entry[]>,
    save: batch => new Promise((ok, no) => {
      const t = raw.transaction('records', 'readwrite', { durability }), s = t.objectStore('records')
      t.oncomplete = () => ok()
      t.onabort = () => no(t.error ?? new Error('aborted'))
      try { for (const e of batch) e[2] ? s.put(e, e[0]) : s.delete(e[0]); t.commit() } catch (e) { try { t.abort() } catch {} no(e) }
    }),
    close: async () => { db.close(); release() },
  }
}
export async function removeDatabase(name: string): Promise<void> {
  const release = await own(name)
  try { await deleteDB(name) } finally { release() }
}
