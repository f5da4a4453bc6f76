// Query text -> predicate over plain rows. Null logic: only == and != ever match an empty value.
import type { Store, Row } from './db.ts'
import type { Prop } from './schema.ts'

type Get = (r: Row) => any
export type Pred = (r: Row) => boolean
/** What indexes can say: one entry per OR branch, each the bucket tests by property; {} = no help, scan. */
type Plan = Record<string, (key: any) => boolean>[]
export interface Bound { test: Pred; plan: Plan }
/** deps: the linked classes that the query reads. */
export interface Compiled { bind(args: unknown[]): Bound; deps: Set<Store> }

/** Index bucket of a raw value: dates by UTC day, so that a range test visits few buckets. */
export const bucket = (p: Prop, v: any) => (p.kind === 'date' ? Math.floor(v / 864e5) : v)
const NO: Plan = [{}]
const both = (a: Plan, b: Plan): Plan => {
  if (a.length > 1 || b.length > 1) return a.every(x => Object.keys(x).length) ? a : b
  const out = { ...a[0]! }
  for (const k in b[0]!) { const f = out[k], g = b[0]![k]!; out[k] = f ? x => f(x) && g(x) : g }
  return [out]
}

const TOKEN = /\s*(?:(\$\d+)|(-?\d+(?:\.\d+)?)|("(?:[^"\\]|\\.)*"|'(?:[^'\\]|\\.)*')|(==|!=|<=|>=|=|<|>|\|\||&&|\(|\))|([A-Za-z_@][\w.@]*(?:\[c\])?))/y

/** Arguments and stored values compare in raw form: dates as ms, records and ids as hex text. */
export const raw = (v: any): any => (v == null ? null : v instanceof Date ? v.getTime() : typeof v === 'object' && v._r ? v._r._id : v)

export function compile(store: Store, source: string): Compiled {
  const tokens: string[] = []
  TOKEN.lastIndex = 0
  const end = source.trimEnd().length
  while (TOKEN.lastIndex < end) {
    const at = TOKEN.lastIndex, m = TOKEN.exec(source)
    if (!m) throw new SyntaxError(`query: unexpected text at ${at}: ${source}`)
    tokens.push(m[0].trim())
  }
  let i = 0
  const deps = new Set<Store>()
  type Node = (args: unknown[]) => Bound
  const fail = (): never => { throw new SyntaxError(`query: unexpected "${tokens[i] ?? 'end'}" in: ${source}`) }
  const is = (...words: string[]) => i < tokens.length && words.includes(tokens[i]!.toUpperCase())

  const or = (): Node => {
    let a = and()
    while (is('OR', '||')) { i++; const l = a, r = and(); a = x => { const p = l(x), q = r(x), f = p.test, g = q.test; return { test: row => f(row) || g(row), plan: [...p.plan, ...q.plan] } } }
    return a
  }
  const and = (): Node => {
    let a = unit()
    while (is('AND', '&&')) { i++; const l = a, r = unit(); a = x => { const p = l(x), q = r(x), f = p.test, g = q.test; return { test: row => f(row) && g(row), plan: both(p.plan, q.plan) } } }
    return a
  }
  const unit = (): Node => {
    if (is('(')) { i++; const n = or(); if (!is(')')) fail(); i++; return n }
    if (is('FALSEPREDICATE')) { i++; return () => ({ test: () => false, plan: [] }) }
    const name = tokens[i++] ?? fail()
    if (!/^[A-Za-z_]/.test(name)) { i--; fail() }
    const path = resolve(store, name.split('.')), op = (tokens[i++] ?? fail()).toUpperCase(), word = tokens[i++] ?? fail()
    const arg = word[0] === '$' ? +word.slice(1) : -1
    let lit: any = null
    if (arg < 0 && !/^(nil|null)$/i.test(word)) {
      if (/^["']/.test(word)) lit = word.slice(1, -1).replace(/\\(.)/g, '$1')
      else if (/^(true|false)$/i.test(word)) lit = word.toLowerCase() === 'true'
      else if (Number.isNaN((lit = Number(word)))) { i--; fail() }
    }
    return args => {
      if (arg >= args.length) throw new RangeError(`query: argument $${arg} is missing for: ${source}`)
      const value = arg < 0 ? lit : args[arg]
      return { test: compare(op, path, value) ?? fail(), plan: name === '_id' && (op === '==' || op === '=') ? [{ _id: Object.assign(() => true, { id: raw(value) }) }] : store.index.has(name) ? plan(name, op, value) : NO }
    }
  }
  const plan = (k: string, op: string, value: any): Plan => {
    const p = store.props[k]!, v = op === 'IN' ? null : raw(value)
    if (op === 'IN') { const set = new Set(Array.from(value as any[], x => bucket(p, raw(x)))); return [{ [k]: x => set.has(x) }] }
    if (v == null) return NO
    const b = bucket(p, v)
    const fit = op === '==' || op === '=' ? (x: any) => x === b : op[0] === '<' ? (x: any) => x <= b : op[0] === '>' ? (x: any) => x >= b : null
    return fit ? [{ [k]: fit }] : NO
  }
  const compare = (op: string, { get, id }: { get: Get; id?: Get }, value: any): Pred | null => {
    if (op === 'IN') {
      if (!value || typeof value !== 'object') throw new TypeError('query: IN needs a list')
      const set = new Set(Array.from(value as any[], raw))
      set.delete(null)
      return r => set.has(get(r))
    }
    const v = raw(value)
    if (op === 'CONTAINS' || op === 'CONTAINS[C]') {
      if (v == null) return () => false
      if (op === 'CONTAINS') return r => { const x = get(r); return x != null && x.includes(v) }
      const re = new RegExp(String(v).replace(/[.*+?^${}()|[\]\\]/g, '\\$&'), 'iu') // no copy per row, unlike toLowerCase
      return r => { const x = get(r); return x != null && re.test(x) }
    }
    const g = v == null ? get : (id ?? get) // a link compared with a record needs no look-up of its target
    switch (op) {
      case '==': case '=': return v == null ? r => get(r) == null : r => g(r) === v
      case '!=': return v == null ? r => get(r) != null : r => g(r) !== v
      case '<': return v == null ? () => false : r => { const x = get(r); return x != null && x < v }
      case '<=': return v == null ? () => false : r => { const x = get(r); return x != null && x <= v }
      case '>': return v == null ? () => false : r => { const x = get(r); return x != null && x > v }
      case '>=': return v == null ? () => false : r => { const x = get(r); return x != null && x >= v }
    }
    return null
  }
  const resolve = (s: Store, [key, ...rest]: string[]): { get: Get; id?: Get } => {
    const p = s.props[key!] ?? (() => { throw new SyntaxError(`query: ${s.name} has no property ${key}`) })()
    const k = key!
    if (p.kind === 'link') {
      const target = s.db.store(p.target!).byId
      deps.add(s.db.store(p.target!))
      if (!rest.length) return { get: r => (r[k] != null && target.has(r[k]) ? r[k] : null), id: r => r[k] }
      const next = resolve(s.db.store(p.target!), rest).get
      return { get: r => { const t = r[k] == null ? undefined : target.get(r[k]); return t ? next(t._r) : null } }
    }
    if (rest[0] === '@count') return { get: r => (p.kind === 'list' ? r[k].length : Object.keys(r[k]).length) }
    if (p.kind === 'dictionary' && rest.length === 1) { const d = rest[0]!; return { get: r => raw(r[k][d]) } }
    if (rest.length) throw new SyntaxError(`query: no path ${k}.${rest.join('.')} in ${s.name}`)
    return { get: r => r[k] }
  }
  const root = or()
  if (i < tokens.length) fail()
  return { bind: root, deps }
}
