// Databases in the phone's own files. Each is a journal with one save in a line; a line that a crash has cut off was never
// confirmed, and counts for nothing.
import type { Databases } from '#platform/device/device.ts';
import type { Entry, Storage, Table } from '#platform/objectdb/Storage.ts';
import {
  latestOf,
  planRenewal,
  presentIn,
  readBatch,
  type Renewal,
  toBatches,
} from '#platform/objectdb/storage/journal.ts';
import { toTables } from '#platform/objectdb/storage/tables.ts';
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
  hasGaps = false;
  readonly #files: PhoneFiles;
  readonly #parts: string[];
  readonly #lock: WindowLock;
  readonly #inTurn = takeTurns();

  constructor(files: PhoneFiles, parts: string[], lock: WindowLock) {
    this.#files = files;
    this.#parts = parts;
    this.#lock = lock;
  }

  async load(): Promise<readonly Table[]> {
    const text = await this.#files.findText(this.#parts);
    const lines = text?.split('\n') ?? [];
    const batches = lines.map((line, key) => ({ key, ...readBatch(readLine(line)) }));
    const latest = latestOf(batches);
    this.hasGaps = batches.some((batch) => batch.isDamaged && isDamaged(lines[batch.key]!));
    const renewal = this.hasGaps ? null : planRenewal(batches, latest);
    if (renewal) this.#renew(lines, renewal);
    return presentIn(latest);
  }

  /** Saves wait for it. A failure leaves the file as it was. */
  #renew(lines: string[], { removed, entries }: Renewal): void {
    const left = new Set(removed);
    const kept = lines.filter((_, key) => !left.has(key));
    const content = [...kept, ...toBatches(entries).map(toLine)].join('\n');
    this.#inTurn(() => this.#files.write(this.#parts, content)).catch((error: unknown) =>
      console.warn('数据库文件保持原样:', error),
    );
  }

  save(entries: readonly Entry[]): Promise<void> {
    // The line break comes first: whatever an earlier crash has cut off then stands alone.
    const line = `\n${toLine(toTables(entries))}`;
    return this.#inTurn(() => this.#files.append(this.#parts, line));
  }

  closeGaps(): Promise<void> {
    return this.#inTurn(async () => {
      const text = (await this.#files.findText(this.#parts)) ?? '';
      const kept = text.split('\n').filter((line) => !isDamaged(line));
      await this.#files.write(this.#parts, kept.join('\n'));
      this.hasGaps = false;
    });
  }

  async close(): Promise<void> {
    await this.#inTurn(async () => this.#lock.release());
  }
}

const toLine = (tables: readonly Table[]) => JSON.stringify(mapDates(tables, markDate));

/** Undefined when it can't be read. */
function readLine(line: string): unknown {
  const batch = parseLine(line);
  return line.includes('"$date"') ? mapDates(batch, readDate) : batch;
}

function parseLine(line: string): unknown {
  try {
    return JSON.parse(line);
  } catch {
    return undefined;
  }
}

/** One that a crash has cut off is not: it was never confirmed. */
const isDamaged = (line: string): boolean => line.endsWith(']') && parseLine(line) === undefined;

// Rows hold their dates as numbers, but dictionaries in them can hold real ones, which JSON doesn't know.

const markDate = (value: object): unknown => (value instanceof Date ? { $date: value.getTime() } : undefined);

const readDate = (value: object): unknown => ('$date' in value ? new Date(value.$date as number) : undefined);

/**
 * Puts in place of each object what `change` gives for it; where that is undefined, it looks inside. Only what changes is copied: going
 * through every value with `JSON` takes four times as long.
 */
function mapDates<T>(value: T, change: (value: object) => unknown): T {
  if (typeof value !== 'object' || value === null) return value;
  const changed = change(value);
  if (changed !== undefined) return changed as T;
  let copy: T | undefined;
  for (const name in value) {
    const part = value[name];
    if (typeof part !== 'object' || part === null) continue;
    const mapped = mapDates(part, change);
    if (mapped === part) continue;
    copy ??= (Array.isArray(value) ? [...value] : { ...value }) as T;
    copy[name] = mapped;
  }
  return copy ?? value;
}
