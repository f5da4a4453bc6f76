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

  async load(): Promise<readonly Entry[]> {
    const text = await this.#files.findText(this.#parts);
    const lines = text?.split('\n') ?? [];
    const batches = lines.map((line, key): Batch => ({ key, entries: readLine(line) }));
    const latest = latestEntries(batches);
    this.hasGaps = batches.some(({ key, entries }) => entries.length === 0 && isDamaged(lines[key]!));
    const renewal = this.hasGaps ? null : planRenewal(batches, latest);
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

function fullLines(entries: readonly Entry[]): string[] {
  const lines: string[] = [];
  for (let start = 0; start < entries.length; start += FULL_BATCH) {
    lines.push(toLine(entries.slice(start, start + FULL_BATCH)));
  }
  return lines;
}

const toLine = (entries: readonly Entry[]) =>
  JSON.stringify(entries.map(([ordinal, name, row]) => [ordinal, name, mapDates(row, markDate)]));

function readLine(line: string): readonly Entry[] {
  const entries = parseLine(line) ?? [];
  if (!line.includes('"$date"')) return entries;
  return entries.map(([ordinal, name, row]) => [ordinal, name, mapDates(row, readDate)]);
}

function parseLine(line: string): Entry[] | null {
  try {
    return JSON.parse(line) as Entry[];
  } catch {
    return null;
  }
}

/** One that a crash has cut off is not: it was never confirmed. */
const isDamaged = (line: string): boolean => line.endsWith(']') && parseLine(line) === null;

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
