// Where a database keeps its records between openings.
import type { Row } from '#platform/objectdb/records/RowShape.ts';

/** One record: its ordinal is the key, no row means that the record was removed. */
export type Entry = readonly [ordinal: number, className: string, row: Row | null];

/** The values of one property: a list, or something that takes each out of a larger whole. */
export interface Column {
  at(place: number): unknown;
}

/** Records of one class, property by property: that reads several times faster than one row after another. */
export interface Table {
  readonly className: string;
  /** One for each record. */
  readonly ordinals: readonly number[];
  /** The values that all records have in common; null when they were removed. */
  readonly shared: Readonly<Row> | null;
  /** Of the other properties, the value of each record. */
  readonly columns: Readonly<Record<string, Column>>;
}

export interface Storage {
  /** Each record once. */
  load(): Promise<readonly Table[]>;
  /**
   * Saves all entries or, when it rejects, none; called one at a time. The rows are live: they must be copied before the
   * call returns.
   */
  save(entries: readonly Entry[]): Promise<void>;
  close(): Promise<void>;
  /** Whether `load` had to leave something out that is damaged. */
  readonly hasGaps?: boolean;
  /** Lets go of what is damaged, and of nothing else. From then on nothing is missing. */
  closeGaps?(): Promise<void>;
  /** Called when another window wants the database; set by whoever opened it. */
  onWanted?: () => void;
}
