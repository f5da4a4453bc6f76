// Schema builders. One definition per class; record and input types are inferred from it.
import type { Rec } from './db.ts'

export type ObjectId = string & { readonly __oid: true }
export type Mixed = null | boolean | number | string | Date
export type Kind = 'objectId' | 'string' | 'int' | 'double' | 'bool' | 'date' | 'link' | 'embedded' | 'list' | 'dictionary'

/** Link targets by stored class name; the schema module fills it in (one line per class). */
export interface Classes {}
type Name = keyof Classes

export interface Prop<Out = any, In = any, Opt extends boolean = boolean> {
  readonly kind: Kind
  readonly optional: boolean
  readonly indexed?: boolean
  readonly target?: string
  readonly of?: Prop
  readonly $types?: [Out, In, Opt] // types only, never set
}
export type Props = Record<string, Prop>

const prop = <O, I = O, Q extends boolean = false>(kind: Kind, more: object = {}) =>
  ({ kind, optional: false, ...more }) as unknown as Prop<O, I, Q>

export const objectId = prop<ObjectId, string>('objectId')
export const text = prop<string>('string')
export const int = prop<number>('int')
export const double = prop<number>('double')
export const bool = prop<boolean>('bool')
export const date = prop<Date, Date | string>('date')
export const opt = <O, I>(p: Prop<O, I, any>) => ({ ...p, optional: true }) as unknown as Prop<O | null, I | null, true>
export const indexed = <P extends Prop>(p: P): P => ({ ...p, indexed: true })
/** A link may be written as a record or as the id of a record that has not arrived yet. */
export const link = <N extends Name>(target: N) =>
  prop<Classes[N] | null, Classes[N] | ObjectId | null, true>('link', { target, optional: true })
export const embedded = <N extends Name>(target: N) => prop<Classes[N], EmbeddedInput<N>>('embedded', { target })
export const list = <O, I>(of: Prop<O, I, any>) => prop<readonly NonNullable<O>[], readonly NonNullable<I>[], true>('list', { of, optional: true })
export const dictionary = <T extends object = Record<string, Mixed>>() => prop<Readonly<T>, T, true>('dictionary', { optional: true })

export type RecordOf<P> = { readonly _id: '_id' extends keyof P ? (P['_id'] extends Prop<infer O> ? O : never) : never } & {
  -readonly [K in Exclude<keyof P, '_id'>]: P[K] extends Prop<infer O> ? O : never
}
type Need<P> = { [K in keyof P]: P[K] extends Prop<any, any, false> ? K : never }[keyof P]
export type InputOf<P> = { [K in Need<P>]: P[K] extends Prop<any, infer I> ? I : never } & {
  [K in Exclude<keyof P, Need<P>>]?: P[K] extends Prop<any, infer I> ? I | null : never
}
type EmbeddedInput<N extends Name> = Classes[N] extends { $props?: infer P } ? InputOf<NonNullable<P>> : never

export interface Model<P extends Props = any> {
  new (...internal: any[]): Rec & RecordOf<P> & { readonly $props?: P }
  readonly modelName: string
  readonly props: P
  readonly embedded: boolean
}
export interface AnyModel { new (...internal: any[]): any; readonly modelName: string; readonly props: any }
export type Instance<M> = M extends { new (...a: any[]): infer T } ? T : never
export type Input<M> = M extends { props: infer P } ? InputOf<P> : never
