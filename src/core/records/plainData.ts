// Records as plain data.
import { LiveRecord } from '#platform/objectdb/LiveRecord.ts';

/** What a value becomes as plain data. */
export type Plain<T> = T extends Date
  ? string
  : T extends string | number | boolean | null | undefined
    ? T
    : T extends readonly (infer Item)[]
      ? Plain<Item>[]
      : {
          -readonly [
            K in keyof T as K extends '$props'
              ? never
              : T[K] extends (...args: never[]) => unknown
                ? never
                : K
          ]: Plain<T[K]>;
        };

/** A detached plain copy: ids and dates as texts, linked records nested. */
export function toJSONPure<T>(value: T): Plain<T> {
  const text = JSON.stringify(value, (_key, part: unknown) =>
    part instanceof LiveRecord ? part.toPlain() : part,
  );
  return (text === undefined ? undefined : JSON.parse(text)) as Plain<T>;
}
