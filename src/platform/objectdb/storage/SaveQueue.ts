// Brings commits to storage: one save at a time, the commits made meanwhile together in the next one, whole and in order.
import { databaseNotices } from '#platform/objectdb/databaseNotices.ts';
import { callOutside } from '#platform/objectdb/records/callOutside.ts';
import { toSavedRow } from '#platform/objectdb/records/SavedTable.ts';
import type { StoredRecord } from '#platform/objectdb/records/StoredRecord.ts';
import type { Entry, Storage } from '#platform/objectdb/Storage.ts';

/** Milliseconds after a failed save; each further failure doubles them. */
const FIRST_RETRY = 1000;
const LONGEST_RETRY = 60_000;

export class SaveQueue {
  readonly #storage: Storage;
  #unsaved = new Set<StoredRecord>();
  #saving: Promise<void> | null = null;
  #failures = 0;
  #retryTimer: ReturnType<typeof setTimeout> | undefined;

  constructor(storage: Storage) {
    this.#storage = storage;
  }

  add(records: Iterable<StoredRecord>): void {
    for (const record of records) this.#unsaved.add(record);
    this.#save();
  }

  /** True once every commit so far is in storage, false when storage refuses. */
  async saved(): Promise<boolean> {
    this.#save();
    while (this.#saving) await this.#saving;
    return this.#unsaved.size === 0;
  }

  stop(): void {
    clearTimeout(this.#retryTimer);
  }

  #save(): void {
    if (this.#saving || this.#unsaved.size === 0) return;
    clearTimeout(this.#retryTimer);
    const batch = this.#unsaved;
    this.#unsaved = new Set();
    const send = async () => this.#storage.save(Array.from(batch, toEntry));
    this.#saving = send().then(
      () => this.#succeeded(),
      (error: unknown) => this.#failed(batch, error),
    );
  }

  #succeeded(): void {
    this.#saving = null;
    if (this.#failures > 0) callOutside(() => databaseNotices.saveRecovered());
    this.#failures = 0;
    this.#save();
  }

  #failed(batch: ReadonlySet<StoredRecord>, error: unknown): void {
    this.#saving = null;
    for (const record of batch) this.#unsaved.add(record);
    if (this.#failures === 0) callOutside(() => databaseNotices.saveFailed(error));
    const delay = Math.min(FIRST_RETRY * 2 ** this.#failures, LONGEST_RETRY);
    this.#failures++;
    this.#retryTimer = setTimeout(() => this.#save(), delay);
  }
}

const toEntry = ({ $ordinal, $records, $row, $isStored }: StoredRecord): Entry => [
  $ordinal,
  $records.name,
  $isStored ? toSavedRow($row) : null,
];
