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
  VERSION,
} from '#platform/objectdb/storage/journal.ts';
import { toTables } from '#platform/objectdb/storage/tables.ts';
import { lockForWindow, type WindowLock } from '#platform/objectdb/storage/windowLock.ts';
import { takeTurns } from '#platform/takeTurns.ts';
import type { PhoneFiles } from './phoneFiles.ts';

const FOLDER = 'databases';

/** A line that says in which form the others are. The oldest packages wrote none. */
const MARK = /^\{"version":(\d+)\}$/;

const partsOf = (path: string) => [FOLDER, encodeURIComponent(path)];
const lockName = (path: string) => `database:${path}`;

export const phoneDatabases = (files: PhoneFiles, version = VERSION): Databases => ({
  async open(path, { takeOver = false } = {}) {
    let storage: Storage | undefined;
    const lock = await lockForWindow(lockName(path), takeOver, () => storage?.onWanted?.());
    storage = new FileStorage(files, partsOf(path), lock, version);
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
  readonly #version: number;
  #isMarked = false;
  readonly #inTurn = takeTurns();

  constructor(files: PhoneFiles, parts: string[], lock: WindowLock, version: number) {
    this.#files = files;
    this.#parts = parts;
    this.#lock = lock;
    this.#version = version;
  }

  async load(): Promise<readonly Table[]> {
    const text = (await this.#files.findText(this.#parts)) ?? '';
    const lines = text.split('\n');
    if (lines.some((line) => versionIn(line) > this.#version)) {
      throw new DOMException('A newer package has written the file.', 'VersionError');
    }
    this.#isMarked = lines.some((line) => versionIn(line) === this.#version);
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
    this.#inTurn(() => this.#write([...kept, ...toBatches(entries).map(toLine)])).catch((error: unknown) =>
      console.warn('数据库文件保持原样:', error),
    );
  }

  save(entries: readonly Entry[]): Promise<void> {
    const line = toLine(toTables(entries));
    return this.#inTurn(async () => {
      const added = this.#isMarked ? [line] : [markOf(this.#version), line];
      // The line break comes first: whatever an earlier crash has cut off then stands alone.
      await this.#files.append(this.#parts, added.map((each) => `\n${each}`).join(''));
      this.#isMarked = true;
    });
  }

  closeGaps(): Promise<void> {
    return this.#inTurn(async () => {
      const text = (await this.#files.findText(this.#parts)) ?? '';
      await this.#write(text.split('\n').filter((line) => !isDamaged(line)));
      this.hasGaps = false;
    });
  }

  async #write(lines: readonly string[]): Promise<void> {
    const unmarked = lines.filter((line) => !MARK.test(line));
    await this.#files.write(this.#parts, [markOf(this.#version), ...unmarked].join('\n'));
    this.#isMarked = true;
  }

  async close(): Promise<void> {
    await this.#inTurn(async () => this.#lock.release());
  }
}

const markOf = (version: number) => JSON.stringify({ version });

/** 0 for all other lines. */
const versionIn = (line: string) => Number(MARK.exec(line)?.[1] ?? 0);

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
