// In-memory object database: live records, live results, undo-log transactions, change listeners.
import type { AnyModel, Input, Instance, Kind, Model, ObjectId, Prop, Props } from './schema.ts'
import { bucket, compile, raw, type Bound, type Compiled, type Pred } from './query.ts'

export type Row = Record<string, any>
/** One stored record: ordinal (keeps insertion order across openings), class name, plain row (null = removed). */
export type Entry = [n: number, cls: string, row: Row | null]
export interface Storage {
  load(): Promise<Entry[]>
  /** One atomic storage transaction; called in commit order. */
  save(batch: Entry[]): Promise<void>
  close(): Promise<void>
}
/** deletions index the previous set, the others `items`, the set at the time of the change. */
export interface Changes<T = any> { items: readonly T[]; insertions: number[]; newModifications: number[]; deletions: number[] }
/** Set by the React layer: reports reads of a record to the running observer. */
export const tracker: { read: ((r: Rec) => void) | null; wrote: ((rs: Iterable<Rec>) => void) | null } = { read: null, wrote: null }

export class Rec {
  /** @internal */ _atom: unknown = undefined
  /** @internal */ _v = 0 // version, moves at every change
  /** @internal */ _ok = true
  /** @internal */ _log = -1 // place of the last change-log entry
  /** @internal */ _plain: Row | undefined = undefined
  /** @internal */ _plainV = -1
    _s: Store
  _r: Row
  _n: number
  _owner: Rec | null
  /** @internal */ constructor(_s: Store, _r: Row, _n: number, _owner: Rec | null = null) { this._s = _s; this._r = _r; this._n = _n; this._owner = _owner;}
  isValid(): boolean { return this._ok && !this._s.db.isClosed && (!this._owner || (this._owner.isValid() && holds(this._owner._r, this._r))) }
  /** Plain copy: ids hex, dates ISO, links nested. The same object until the record or a linked one changes. */
  toPlain(): Row { return plain(this) }
}
const holds = (owner: Row, r: Row) => { for (const k in owner) if (owner[k] === r || (Array.isArray(owner[k]) && owner[k].includes(r))) return true; return false }

function plain(x: Rec): Row {
  const { links, props, cache } = x._s, old = x._plain
  if (old && cache && x._plainV === x._v && links.every(k => (old[k] ?? null) === (x._r[k] == null ? null : (x as any)[k] ? plain((x as any)[k]) : null))) return old
  const out: Row = {}
  for (const k in props) out[k] = plainValue((x as any)[k])
  x._plain = Object.freeze(out); x._plainV = x._v // shared: callers copy before changing
  return out
}
const plainValue = (v: any): any =>
  v === null || typeof v !== 'object' ? v : v instanceof Rec ? plain(v) : v instanceof Date ? v.toISOString()
  : Array.isArray(v) ? v.map(plainValue) : Object.fromEntries(Object.entries(v).map(([k, y]) => [k, plainValue(y)]))

const views = new WeakMap<Row, Rec>() // embedded row -> its live object
const NONE = Object.freeze([]), EMPTY = Object.freeze({})
const HEX = /^[0-9a-f]{24}$/
const fail = (where: string, want: string, v: unknown): never => { throw new TypeError(`${where}: ${want} expected, got ${v === null ? 'null' : typeof v}`) }

/** Input value -> stored form. Dates are kept as ms, links and ids as hex text, lists and dictionaries frozen. */
function store(s: Store, k: string, p: Prop, v: any): any {
  const where = `${s.name}.${k}`
  if (p.kind === 'list') return v == null ? NONE : Object.freeze(Array.from(v, (x: any) => store(s, k, p.of!, x)))
  if (p.kind === 'dictionary') {
    const out: Row = {}
    for (const x in v) { const y = v[x]; if (y === undefined) continue; if (y !== null && typeof y === 'object' && !(y instanceof Date) || typeof y === 'function') fail(`${where}.${x}`, 'plain value', y); out[x] = y }
    return Object.freeze(out)
  }
  if (v == null) return p.optional ? null : fail(where, p.kind, null)
  switch (p.kind) {
    case 'string': return typeof v === 'string' ? v : fail(where, 'string', v)
    case 'bool': return typeof v === 'boolean' ? v : fail(where, 'bool', v)
    case 'int': return Number.isSafeInteger(v) ? v : fail(where, 'int', v)
    case 'double': return typeof v === 'number' ? v : fail(where, 'double', v)
    case 'date': { const t = v instanceof Date ? v.getTime() : typeof v === 'string' ? Date.parse(v) : NaN; return Number.isNaN(t) ? fail(where, 'date', v) : t }
    case 'objectId': return HEX.test(v) ? v : fail(where, 'object id', v)
    case 'link': { const id = v instanceof Rec ? v._r._id : v; return typeof id === 'string' ? id : fail(where, 'link', v) }
    case 'embedded': return s.db.store(p.target!).row(v instanceof Rec ? v._r : v)
  }
}

function read(s: Store, rec: Rec, kind: Kind, p: Prop, v: any): any {
  if (v === null || v === undefined) return null
  switch (kind) {
    case 'date': return new Date(v)
    case 'link': return s.db.store(p.target!).byId.get(v) ?? null
    case 'embedded': { let e = views.get(v); if (!e) { const t = s.db.store(p.target!); views.set(v, (e = new t.cls(t, v, 0, rec) as Rec)) } return e }
    case 'list': { const q = p.of!; return q.kind === 'date' || q.kind === 'link' || q.kind === 'embedded' ? v.map((x: any) => read(s, rec, q.kind, q, x)).filter((x: any) => x !== null) : v }
    default: return v
  }
}

/** The class that a model extends: accessors on the prototype over the plain row. */
export function model<const N extends string, P extends Props>(name: N, props: P): Model<P> & { readonly modelName: N } {
  const C = class extends Rec { static modelName = name; static props = props; static embedded = !('_id' in props) }
  for (const [k, p] of Object.entries(props)) {
    const plainKind = ['string', 'int', 'double', 'bool', 'objectId', 'dictionary'].includes(p.kind)
    Object.defineProperty(C.prototype, k, {
      enumerable: true,
      get: plainKind
        ? function (this: Rec) { if (tracker.read) tracker.read(this); return this._r[k] }
        : function (this: Rec) { if (tracker.read) tracker.read(this); return read(this._s, this, p.kind, p, this._r[k]) },
      set(this: Rec, v: unknown) { this._s.set(this, k, v) },
    })
  }
  return C as any
}

/** All records of one class, its indexes and its change log. */
export class Store {
  byId = new Map<string, Rec>()
  log: Rec[] = []; base = 0; seen = 0 // change log; `seen`: furthest place any view has read
  changed = new Map<Rec, number>() // committed but not yet told to listeners, with the commit's number
  index = new Map<string, Map<unknown, Set<Rec>>>()
  entries: [string, Prop][]; blank: Row; links: string[]; props: Props; cache: boolean; compiled = new Map<string, Compiled>()
  all: View
    readonly db: Database
  readonly cls: AnyModel
  readonly name: string
  constructor(db: Database, cls: AnyModel, name: string) { this.db = db; this.cls = cls; this.name = name;
    this.props = cls.props
    this.entries = Object.entries(this.props)
    this.blank = Object.fromEntries(this.entries.map(([k, p]) => [k, p.kind === 'list' ? NONE : p.kind === 'dictionary' ? EMPTY : null]))
    this.links = Object.keys(this.props).filter(k => this.props[k]!.kind === 'link')
    this.cache = !Object.values(this.props).some(p => p.of?.kind === 'link')
    for (const k in this.props) if (this.props[k]!.indexed) this.index.set(k, new Map())
    this.all = new View(this, null, '', [])
  }
/** Copies of one object with all properties: V8 keeps them as fast objects of one shape; 38 keyed additions would make each a hash table. */
  row(v: Row): Row { const r = { ...this.blank }; for (const [k, p] of this.entries) if (v[k] !== undefined || !p.optional) r[k] = store(this, k, p, v[k]); return r }
  /** Rows of an older schema get the properties they lack; unknown ones stay. */
  upgrade(row: Row) { for (const [k] of this.entries) if (row[k] === undefined) row[k] = this.blank[k] }
  touch(rec: Rec) {
    rec._v++
    if (rec._log < this.seen || rec._log < this.base) { rec._log = this.base + this.log.length; this.log.push(rec) }
    this.db.tx!.touched.add(rec)
  }
  reindex(rec: Rec, k: string, from: unknown, to: unknown) {
    const m = this.index.get(k)
    if (!m) return
    const p = this.props[k]!
    if (from != null) { const b = bucket(p, from), s = m.get(b); s?.delete(rec); if (!s?.size) m.delete(b) }
    if (to != null) { const b = bucket(p, to), s = m.get(b); s ? s.add(rec) : m.set(b, new Set([rec])) }
  }
  /** Candidates by index, or null when a scan is cheaper. */
  candidates(plan: Bound['plan']): Rec[] | null {
    const out = new Set<Rec>(), most = this.byId.size / 8
    for (const branch of plan) {
      let best: Set<Rec>[] | null = null, least = most
      for (const k in branch) {
        const hit: Set<Rec>[] = []
        if (k === '_id') { const r = this.byId.get((branch[k] as any).id); best = r ? [new Set([r])] : []; break }
        let n = 0
        for (const [b, set] of this.index.get(k)!) if (branch[k]!(b)) { hit.push(set); n += set.size }
        if (n <= least) { best = hit; least = n }
      }
      if (!best) return null
      for (const set of best) for (const r of set) out.add(r)
    }
    return [...out].sort((a, b) => a._n - b._n)
  }
  add(rec: Rec) { rec._ok = true; this.byId.set(rec._r._id, rec); for (const k of this.index.keys()) this.reindex(rec, k, null, rec._r[k]); this.touch(rec) }
  remove(rec: Rec) { rec._ok = false; this.byId.delete(rec._r._id); for (const k of this.index.keys()) this.reindex(rec, k, rec._r[k], null); this.touch(rec) }
  set(rec: Rec, k: string, v: unknown) {
    const p = this.props[k]!, tx = this.db.tx, owner = rec._owner ?? rec
    if (!tx) throw new Error(`${this.name}.${k}: records change only inside write()`)
    if (!rec.isValid()) throw new Error(`${this.name}: the record was removed`)
    if (k === '_id') throw new Error('a primary key cannot change')
    this.put(rec, owner, k, store(this, k, p, v), tx.undo)
  }
  put(rec: Rec, owner: Rec, k: string, v: unknown, undo: (() => void)[] | null) {
    const old = rec._r[k]
    if (old === v) return
    undo?.push(() => this.put(rec, owner, k, old, null))
    rec._r[k] = v
    this.reindex(rec, k, old, v)
    owner._s.touch(owner)
  }
}

const at = (items: readonly Rec[], n: number) => { let lo = 0, hi = items.length; while (lo < hi) { const m = (lo + hi) >> 1; items[m]!._n < n ? (lo = m + 1) : (hi = m) } return lo }

/** One filtered set, shared by all who ask for it. It catches up from the change log when read. */
class View {
  items: readonly Rec[] = []; version = 0; cursor = -1; stamp = -1
  children = new Map<string, View>()
  listeners = new Set<(c: Changes) => void>()
  told: { items: readonly Rec[]; commit: number; version: number } | null = null
  deps: Store[]; handle: Results<any> | null = null
    readonly s: Store
  readonly parent: View | null
  readonly key: string
  readonly preds: Pred[]
  readonly bound?: Bound
  readonly order?: { k: string; desc: boolean }
  constructor(s: Store, parent: View | null, key: string, preds: Pred[], q?: Compiled, bound?: Bound, order?: { k: string; desc: boolean }) { this.s = s; this.parent = parent; this.key = key; this.preds = preds; this.bound = bound; this.order = order;
    this.deps = [...new Set([...(parent?.deps ?? []), ...(q?.deps ?? [])])]
  }
  sync(): this {
    const s = this.s, end = s.base + s.log.length, stamp = this.deps.reduce((a, d) => a + (d.seen = d.base + d.log.length), 0)
    if (this.cursor === end && this.stamp === stamp) return this
    const backlog = end - this.cursor
    if (this.order || this.cursor < s.base || stamp !== this.stamp || backlog > 64 + (this.parent ? this.parent.items.length : s.byId.size) / 8) this.rebuild()
    else {
      let out: Rec[] | null = null, hit = false
      for (let i = this.cursor - s.base; i < s.log.length; i++) {
        const r = s.log[i]!, list = out ?? this.items, p = at(list, r._n), has = list[p] === r, want = r._ok && this.preds.every(f => f(r._r))
        if (has || want) hit = true
        if (has !== want) (out ??= this.items.slice()).splice(p, has ? 1 : 0, ...(want ? [r] : []))
      }
      if (out) this.items = out
      if (hit) this.version++
    }
    this.cursor = s.seen = end; this.stamp = stamp
    return this
  }
  private rebuild() {
    const s = this.s, old = this.items
    let items: Rec[]
    const found = this.bound && s.candidates(this.bound.plan)
    if (!this.parent) items = [...s.byId.values()].sort((a, b) => a._n - b._n)
    else if (this.order) {
      const { k, desc } = this.order, d = desc ? -1 : 1
      items = this.parent.sync().items.slice().sort((a, b) => { const x = a._r[k], y = b._r[k]; return x === y ? a._n - b._n : x == null ? -d : y == null ? d : x < y ? -d : d })
    } else if (found) items = found.filter(r => this.preds.every(f => f(r._r)))
    else { const own = this.preds[this.preds.length - 1]!; items = this.parent.sync().items.filter(r => own(r._r)) }
    let same = this.cursor >= s.base && items.length === old.length && items.every((r, i) => r === old[i])
    if (same && s.base + s.log.length > this.cursor) { const set = new Set(items); same = !s.log.slice(this.cursor - s.base).some(r => set.has(r)) }
    if (!same) { this.items = items; this.version++ }
  }
  child(key: string, make: () => View): View {
    let v = this.children.get(key)
    if (!v) {
      if (this.children.size >= 256) for (const [k, c] of this.children) if (!c.listeners.size) { this.children.delete(k); break }
      this.children.set(key, (v = make()))
    }
    return v
  }
  /** Change set since the listeners last heard, or null. */
  diff(): Changes | null {
    const was = this.told!
    this.sync()
    if (this.version === was.version) return null
    const c: Changes = { items: this.items, insertions: [], newModifications: [], deletions: [] }, changed = [...this.s.changed].filter(e => e[1] > was.commit).map(e => e[0])
    if (this.order || this.deps.length) {
      const before = new Set(was.items), now = new Set(this.items), mod = new Set(changed)
      was.items.forEach((r, i) => now.has(r) || c.deletions.push(i))
      this.items.forEach((r, i) => (!before.has(r) ? c.insertions.push(i) : mod.has(r) && c.newModifications.push(i)))
    } else {
      for (const r of changed) {
        const i = at(was.items, r._n), j = at(this.items, r._n), had = was.items[i] === r, has = this.items[j] === r
        if (has) (had ? c.newModifications : c.insertions).push(j)
        else if (had) c.deletions.push(i)
      }
      for (const l of [c.insertions, c.newModifications, c.deletions]) l.sort((a, b) => a - b)
    }
    this.told = { items: this.items, commit: this.s.db.commit, version: this.version }
    return c.insertions.length + c.newModifications.length + c.deletions.length ? c : null
  }
}

/** Live collection. `items` is an immutable array: safe to iterate while writing. */
export class Results<T> implements Iterable<T> {
    readonly _view: View
  /** @internal */ constructor(_view: View) { this._view = _view;}
  get items(): readonly T[] { return this._view.sync().items as readonly any[] }
  get length(): number { return this.items.length }
  [Symbol.iterator]() { return this.items[Symbol.iterator]() }
  filtered(query: string, ...args: unknown[]): Results<T> {
    const v = this._view, s = v.s, key = query + '\u0001' + args.map(a => (Array.isArray(a) ? '[' + a.map(raw).join() : typeof a + raw(a))).join('\u0001')
    return new Results(v.child(key, () => {
      let q = s.compiled.get(query)
      if (!q) s.compiled.set(query, (q = compile(s, query)))
      const bound = q.bind(args)
      return new View(s, v, key, [...v.preds, bound.test], q, bound)
    }))
  }
  sorted(prop: keyof T & string, descending = false): Results<T> {
    const v = this._view, key = '\u0002' + prop + descending
    return new Results(v.child(key, () => new View(v.s, v, key, v.preds, undefined, undefined, { k: prop, desc: descending })))
  }
  /** Called after commits that change the set or a record in it, never inside a transaction; `first`: also once now, with no changes. */
  subscribe(fn: (c: Changes<T>) => void, first = false): () => void {
    const v = this._view.sync()
    if (!v.listeners.size) { v.told = { items: v.items, commit: v.s.db.commit, version: v.version }; v.s.db.live.add(v) }
    v.listeners.add(fn)
    if (first) queueMicrotask(() => { if (v.listeners.has(fn)) fn({ items: this.items, insertions: [], newModifications: [], deletions: [] }) })
    return () => { v.listeners.delete(fn); if (!v.listeners.size) v.s.db.live.delete(v) }
  }
  /** For hooks: the same object until the set or a record in it changes, then a new one. */
  current(): Results<T> {
    const v = this._view.sync()
    if (!v.handle || (v.handle as any).ver !== v.version) { v.handle = new Results(v); (v.handle as any).ver = v.version }
    return v.handle
  }
}

export class Database {
  isClosed = false
  /** @internal */ tx: { undo: (() => void)[]; touched: Set<Rec>; removed: Map<Store, Set<string>>; after: (() => void)[] } | null = null
  /** @internal */ live = new Set<View>()
  /** @internal */ commit = 0
  private stores = new Map<string, Store>()
  private next = 1
  private queued = false
  private sending: Promise<void> | null = null
  private unsaved = new Set<Rec>()
  onSaveError: (e: unknown) => void = e => console.error(e)
    readonly schema: readonly AnyModel[]
  readonly schemaVersion: number
  storage: Storage | null
  private constructor(schema: readonly AnyModel[], schemaVersion: number, storage: Storage | null) { this.schema = schema; this.schemaVersion = schemaVersion; this.storage = storage;
    for (const m of schema) this.stores.set(m.modelName, new Store(this, m, m.modelName))
  }
  static async open(o: { schema: readonly AnyModel[]; schemaVersion: number; storage?: Storage }): Promise<Database> {
    const db = new Database(o.schema, o.schemaVersion, o.storage ?? null)
    for (const [n, cls, row] of (await o.storage?.load()) ?? []) {
      const s = db.stores.get(cls)
      if (s && row) { s.upgrade(row); const r = new s.cls(s, row, n) as Rec; s.byId.set(row._id, r); for (const k of s.index.keys()) s.reindex(r, k, null, row[k]) }
      db.next = Math.max(db.next, n + 1)
    }
    return db
  }
  /** @internal */ store(name: string): Store { return this.stores.get(name) ?? fail('schema', `class ${name}`, undefined) }
  get isInTransaction(): boolean { return this.tx !== null }
  objects<M extends AnyModel>(m: M): Results<Instance<M>> { return new Results(this.store(m.modelName).all) }
  find<M extends AnyModel>(m: M, id: string): Instance<M> | null { return (this.store(m.modelName).byId.get(id) as any) ?? null }
  /** Id held by a link whose target may not be stored (yet). */
  linkId(rec: Rec, prop: string): ObjectId | null { return rec._r[prop] }
  create<M extends AnyModel>(m: M, data: Input<M>, mode: 'never' | 'modified' = 'never'): Instance<M> {
    const s = this.store(m.modelName), tx = this.tx ?? fail('create', 'write transaction', null), d = data as Row
    const old = s.byId.get(d._id)
    if (old) {
      if (mode === 'never') throw new Error(`${s.name}: ${d._id} exists`)
      for (const k in d) if (k !== '_id' && k in s.props && d[k] !== undefined) { const v = store(s, k, s.props[k]!, d[k]); if (!equal(v, old._r[k])) s.put(old, old, k, v, tx.undo) }
      return old as any
    }
    const rec = new s.cls(s, s.row(d), this.next++) as Rec
    tx.undo.push(() => s.remove(rec))
    s.add(rec)
    return rec as any
  }
  delete(what: Rec | Iterable<Rec>): void {
    const tx = this.tx ?? fail('delete', 'write transaction', null)
    for (const r of what instanceof Rec ? [what] : [...what]) {
      if (!r._ok) continue
      const ids = tx.removed.get(r._s) ?? new Set(); tx.removed.set(r._s, ids.add(r._r._id))
      tx.undo.push(() => r._s.add(r))
      r._s.remove(r)
    }
  }
  write<T>(fn: () => T): T {
    if (this.isClosed) throw new Error('the database is closed')
    if (this.tx) throw new Error('a write transaction is already open')
    const tx = (this.tx = { undo: [], touched: new Set<Rec>(), removed: new Map(), after: [] } as NonNullable<Database['tx']>)
    let out: T
    try {
      out = fn()
      if (typeof (out as any)?.then === 'function') { (out as any).then(null, () => {}); throw new TypeError('write() takes a synchronous function') }
      if (tx.removed.size) this.unlink(tx)
    } catch (e) {
      for (let i = tx.undo.length; i--; ) tx.undo[i]!()
      throw e
    } finally { this.tx = null }
    if (tx.touched.size) this.committed(tx.touched)
    for (const callback of tx.after) this.runSafely(callback)
    return out
  }
  /** Runs the function right after the commit of the open transaction, never after a rollback; at once when none is open. */
  afterCommit(callback: () => void): void { if (this.tx) this.tx.after.push(callback); else this.runSafely(callback) }
  private runSafely(callback: () => void) { try { callback() } catch (e) { queueMicrotask(() => { throw e }) } }
  /** Links to removed records become empty for good. */
  private unlink(tx: NonNullable<Database['tx']>) {
    for (const s of this.stores.values()) for (const k in s.props) {
      const p = s.props[k]!, t = p.kind === 'link' ? p.target : p.of?.kind === 'link' ? p.of.target : undefined, ids = t && tx.removed.get(this.store(t))
      if (ids) for (const r of s.byId.values()) {
        const v = r._r[k]
        if (p.kind === 'link' ? v !== null && ids.has(v) : v.some((x: string) => ids.has(x))) s.put(r, r, k, p.kind === 'link' ? null : v.filter((x: string) => !ids.has(x)), tx.undo)
      }
    }
  }
  private committed(touched: Set<Rec>) {
    if (this.storage) { for (const r of touched) this.unsaved.add(r); this.flush() }
    this.commit++
    for (const r of touched) r._s.changed.set(r, this.commit)
    tracker.wrote?.(touched)
    if (!this.queued) { this.queued = true; queueMicrotask(() => this.notify()) }
  }
  /** One storage transaction at a time; commits made meanwhile go together in the next one, whole and in order. */
  private flush() {
    if (this.sending || !this.unsaved.size) return
    const batch = this.unsaved
    this.unsaved = new Set()
    this.sending = this.storage!.save([...batch].map((r): Entry => [r._n, r._s.name, r._ok ? r._r : null])).then(
      () => { this.sending = null; this.flush() },
      e => { this.sending = null; for (const r of batch) this.unsaved.add(r); this.onSaveError(e) }) // sent again with the next commit
  }
  private notify() {
    this.queued = false
    if (this.isClosed) return
    // All change sets first: a listener may write, and that belongs to the next round.
    const news = [...this.live].map(v => [v, v.diff()] as const)
    for (const s of this.stores.values()) { s.changed.clear(); if (s.log.length > 512) { s.base += s.log.length; s.log = [] } }
    for (const [v, c] of news) if (c) for (const fn of [...v.listeners]) if (v.listeners.has(fn)) try { fn(c) } catch (e) { queueMicrotask(() => { throw e }) }
  }
  /** Resolves with true when every commit so far is in storage, false when storage refuses. */
  async saved(): Promise<boolean> { if (this.storage) this.flush(); while (this.sending) await this.sending; return !this.unsaved.size }
  async close(): Promise<void> { if (this.isClosed) return; this.isClosed = true; this.live.clear(); await this.saved(); await this.storage?.close() }
}
const equal = (a: any, b: any): boolean => a === b || (typeof a === 'object' && a !== null && JSON.stringify(a) === JSON.stringify(b))
