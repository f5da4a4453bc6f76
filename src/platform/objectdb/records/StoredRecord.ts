// A record as the engine sees it. Names that begin with `$` cannot meet a property of a record class.
import type { ClassRecords } from './ClassRecords.ts';
import { plainCopy } from './plainCopy.ts';
import type { Row } from './RowShape.ts';
import type { SavedTable } from './SavedTable.ts';

export class StoredRecord {
  readonly $records: ClassRecords;
  /** Grows with every new record and never changes: the order of unsorted sets, and the key in storage. */
  readonly $ordinal: number;
  /** The record that an embedded object belongs to. */
  readonly $owner: StoredRecord | null;
  /** Where a record from storage has its values while it has no row. */
  $table: SavedTable | null = null;
  $place = 0;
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
  #row: Row | null;

  constructor(records: ClassRecords, row: Row | null, ordinal: number, owner: StoredRecord | null = null) {
    this.$records = records;
    this.#row = row;
    this.$ordinal = ordinal;
    this.$owner = owner;
  }

  /** Made when it is first asked for: of the records that a start loads, few are ever shown or changed. */
  get $row(): Row {
    return (this.#row ??= this.$table!.rowAt(this.$place));
  }

  /** One value, for which no row is made. */
  $get(name: string): unknown {
    return this.#row === null ? this.$table!.valueAt(this.$place, name) : this.#row[name];
  }

  /** Embedded objects come from the row, which holds them for good. Most records have none, and need no row to say so. */
  $getParts(name: string): unknown {
    const parts = this.$get(name);
    const isEmpty = parts === null || (Array.isArray(parts) && parts.length === 0);
    return isEmpty ? parts : this.$row[name];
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
