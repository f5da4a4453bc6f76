// What a record class is made of. A class is described once, in its `model()` call; the types of its records and of
// the data that `create` takes follow from that.
import type { LiveRecord } from './LiveRecord.ts';

/** 24 lower-case hexadecimal digits. A text to the program, so `===`, map keys and JSON need no care. */
export type ObjectId = string & { readonly $objectId: true };

/** What a dictionary may hold. */
export type Mixed = null | boolean | number | string | Date;

type Kind =
  | 'objectId'
  | 'string'
  | 'int'
  | 'double'
  | 'bool'
  | 'date'
  | 'link'
  | 'embedded'
  | 'list'
  | 'dictionary';

/** Record classes by stored name. Each class file adds its own, so that links are typed without importing each other. */
// oxlint-disable-next-line typescript/no-empty-interface -- filled by declaration merging
export interface Classes {}
type ClassName = keyof Classes;

/** One property: `Out` is what reading gives, `In` what `create` takes. */
export interface Prop<Out = unknown, In = unknown, Optional extends boolean = boolean> {
  readonly kind: Kind;
  readonly optional: boolean;
  readonly indexed?: boolean;
  /** Stored name of the class that a link or an embedded object belongs to. */
  readonly target?: string;
  /** The items of a list. */
  readonly of?: Prop;
  /** For the type checker only, never set. */
  readonly $types?: [Out, In, Optional];
}
export type Props = Readonly<Record<string, Prop>>;

export const objectId = property<ObjectId, string>('objectId');
export const text = property<string>('string');
export const int = property<number>('int');
export const double = property<number>('double');
export const bool = property<boolean>('bool');
/** A point in time with milliseconds; an ISO text is taken too. */
export const date = property<Date, Date | string>('date');

/** The property may be null, and is until it is set. */
export const opt = <Out, In>(of: Prop<Out, In>): Prop<Out | null, In | null, true> =>
  ({
    ...(of as Prop),
    optional: true,
  }) as Prop<Out | null, In | null, true>;

/** Queries that compare the property with a value, a range or a list look at the fitting records only. */
export const indexed = <P extends Prop>(of: P): P => ({ ...of, indexed: true });

/** A reference by key; written as the record or, while that has not arrived, as its id. */
export const link = <Name extends ClassName>(target: Name) =>
  property<Classes[Name] | null, Classes[Name] | ObjectId | null, true>('link', { target, optional: true });

/** An object without a key that its record owns: changed in place, gone with its owner. */
export const embedded = <Name extends ClassName>(target: Name) =>
  property<Classes[Name], EmbeddedInput<Name>>('embedded', { target });

export const list = <Out, In>(of: Prop<Out, In>) =>
  property<readonly NonNullable<Out>[], readonly NonNullable<In>[], true>('list', { of, optional: true });

export const dictionary = <Entries extends object = Record<string, Mixed>>() =>
  property<Readonly<Entries>, Entries, true>('dictionary', { optional: true });

function property<Out, In = Out, Optional extends boolean = false>(
  kind: Kind,
  details: Partial<Prop> = {},
): Prop<Out, In, Optional> {
  return { kind, optional: false, ...details } as Prop<Out, In, Optional>;
}

type OutOf<P> = P extends Prop<infer Out> ? Out : never;
type InOf<P> = P extends Prop<unknown, infer In> ? In : never;

type RecordOf<P> = { readonly _id: '_id' extends keyof P ? OutOf<P['_id']> : never } & {
  -readonly [Name in Exclude<keyof P, '_id'>]: OutOf<P[Name]>;
};

type RequiredNames<P> = {
  [Name in keyof P]: P[Name] extends Prop<unknown, unknown, false> ? Name : never;
}[keyof P];
export type InputOf<P> = { [Name in RequiredNames<P>]: InOf<P[Name]> } & {
  [Name in Exclude<keyof P, RequiredNames<P>>]?: InOf<P[Name]> | null;
};
type EmbeddedInput<Name extends ClassName> = Classes[Name] extends { $props?: infer P }
  ? InputOf<NonNullable<P>>
  : never;

/** What `model()` gives: the class that a record class extends. */
export interface Model<P extends Props> {
  new (...internal: never[]): LiveRecord & RecordOf<P> & { readonly $props?: P };
  readonly modelName: string;
  readonly props: P;
  readonly embedded: boolean;
}

export interface AnyModel {
  // oxlint-disable-next-line typescript/no-explicit-any -- code for all classes names the properties that it relies on
  new (...internal: never[]): any;
  readonly modelName: string;
  readonly props: Props;
  readonly embedded: boolean;
}
/** The records of a class. */
export type Instance<M> = M extends new (...internal: never[]) => infer Record ? Record : never;
/** What `create` takes for a class. */
export type Input<M> = M extends { props: infer P } ? InputOf<P> : never;
