// Where a database keeps its records between openings.
import type { Row } from '#platform/objectdb/records/RowShape.ts';

/** One record: its ordinal is the key, no row means that the record was removed. */
export type Entry = readonly [ordinal: number, className: string, row: Row | null];

export interface Storage {
  /** All entries, by ordinal. */
  load(): Promise<readonly Entry[]>;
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
