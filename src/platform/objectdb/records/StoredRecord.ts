// A record as the engine sees it. Names that begin with `$` cannot meet a property of a record class.
import type { ClassRecords } from './ClassRecords.ts';
import { plainCopy } from './plainCopy.ts';
import type { Row } from './RowShape.ts';

export class StoredRecord {
  readonly $records: ClassRecords;
  readonly $row: Row;
  /** Grows with every new record and never changes: the order of unsorted sets, and the key in storage. */
  readonly $ordinal: number;
  /** The record that an embedded object belongs to. */
  readonly $owner: StoredRecord | null;
  /** False while it is removed. */
  $isStored = true;
  /** Moves at every change, uncommitted ones included. */
  $version = 0;
  /** Number of the last transaction that changed the record for good. */
  $commit = 0;
  /** Place of its latest entry in the change log. */
  $logPosition = -1;
  /** Scratch mark of `changesBetween`. */
  $mark = 0;
  /** Belongs to whoever observes reads, see `readObserver`. */
  $atom: unknown = undefined;
  $plain: Readonly<Row> | undefined = undefined;
  $plainVersion = -1;

  constructor(records: ClassRecords, row: Row, ordinal: number, owner: StoredRecord | null = null) {
    this.$records = records;
    this.$row = row;
    this.$ordinal = ordinal;
    this.$owner = owner;
  }

  isValid(): boolean {
    if (this.$records.store.isClosed) return false;
    const owner = this.$owner;
    return owner === null
      ? this.$isStored
      : owner.isValid() && owner.$records.shape.owns(owner.$row, this.$row);
  }

  toPlain(): Readonly<Row> {
    return plainCopy(this);
  }

  toJSON(): Readonly<Row> {
    return plainCopy(this);
  }
}
