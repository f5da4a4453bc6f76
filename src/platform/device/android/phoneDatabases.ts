// Databases in the phone's own files. Each is a journal with one save in a line; a line that a crash has cut off was never
// confirmed, and counts for nothing.
import type { Databases } from '#platform/device/device.ts';
import type { Entry, Storage } from '#platform/objectdb/Storage.ts';
import {
  type Batch,
  FULL_BATCH,
  latestEntries,
  planRenewal,
  type Renewal,
} from '#platform/objectdb/storage/journal.ts';
import { lockForWindow, type WindowLock } from '#platform/objectdb/storage/windowLock.ts';
import { takeTurns } from '#platform/takeTurns.ts';
import type { PhoneFiles } from './phoneFiles.ts';

const FOLDER = 'databases';

const partsOf = (path: string) => [FOLDER, encodeURIComponent(path)];
const lockName = (path: string) => `database:${path}`;

export const phoneDatabases = (files: PhoneFiles): Databases => ({
  async open(path, { takeOver = false } = {}) {
    let storage: Storage | undefined;
    const lock = await lockForWindow(lockName(path), takeOver, () => storage?.onWanted?.());
    storage = new FileStorage(files, partsOf(path), lock);
    return storage;
  },
  databasePaths: async () => (await files.list([FOLDER])).map(decodeURIComponent),
  async removeDatabase(path) {
    const lock = await lockForWindow(lockName(path), false, () => {});
    try {
      await files.remove(partsOf(path));
    } finally {
      lock.release();
    }
  },
});

class FileStorage implements Storage {
  onWanted?: () => void;
  readonly #files: PhoneFiles;
  readonly #parts: string[];
  readonly #lock: WindowLock;
  readonly #inTurn = takeTurns();

  constructor(files: PhoneFiles, parts: string[], lock: WindowLock) {
    this.#files = files;
    this.#parts = parts;
    this.#lock = lock;
  }

  async load(): Promise<readonly Entry[]> {
    const file = await this.#files.open(this.#parts);
    const lines = file ? (await file.text()).split('\n') : [];
    const batches = lines.map((line, key): Batch => ({ key, entries: readLine(line) }));
    const latest = latestEntries(batches);
    const renewal = planRenewal(batches, latest);
    if (renewal) this.#renew(lines, renewal);
    return [...latest.values()].sort(([a], [b]) => a - b);
  }

  /** Saves wait for it. A failure leaves the file as it was. */
  #renew(lines: string[], { removed, entries }: Renewal): void {
    const left = new Set(removed);
    const kept = lines.filter((_, key) => !left.has(key));
    // Rows are live, and this copies them.
    const content = [...kept, ...fullLines(entries)].join('\n');
    this.#inTurn(() => this.#files.write(this.#parts, content)).catch((error: unknown) =>
      console.warn('The database file stays as it is:', error),
    );
  }

  save(entries: readonly Entry[]): Promise<void> {
    // The line break comes first: whatever an earlier crash has cut off then stands alone.
    const line = `\n${toLine(entries)}`;
    return this.#inTurn(() => this.#files.append(this.#parts, line));
  }

  async close(): Promise<void> {
    await this.#inTurn(async () => this.#lock.release());
  }
}

function fullLines(entries: readonly Entry[]): string[] {
  const lines: string[] = [];
  for (let start = 0; start < entries.length; start += FULL_BATCH) {
    lines.push(toLine(entries.slice(start, start + FULL_BATCH)));
  }
  return lines;
}

const toLine = (entries: readonly Entry[]) => JSON.stringify(entries, markDate);

/** Rows hold their dates as numbers, but dictionaries in them can hold real ones. */
function markDate(this: unknown, key: string, value: unknown): unknown {
  const original = (this as Record<string, unknown>)[key];
  return original instanceof Date ? { $date: original.getTime() } : value;
}

const isMarked = (value: unknown): value is { $date: number } =>
  typeof value === 'object' && value !== null && '$date' in value;

const revive = (_: string, value: unknown) => (isMarked(value) ? new Date(value.$date) : value);

function readLine(line: string): Entry[] {
  try {
    // Looking at every value takes four times as long.
    return JSON.parse(line, line.includes('"$date"') ? revive : undefined) as Entry[];
  } catch {
    return [];
  }
}
