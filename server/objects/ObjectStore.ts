// The uploaded files. They are kept in parts: whoever loads one slowly holds only a part of it in the server's memory.
import { createHash } from 'node:crypto';
import type { DatabaseSync, StatementSync } from 'node:sqlite';
import { EVERYBODY } from '../storage/placeOf.ts';

interface ObjectHead {
  type: string;
  /** MD5 in base64, as "Content-MD5" names it. */
  digest: string;
}

export interface StoredObject extends ObjectHead {
  /** Bytes. */
  size: number;
}

/** Whether records name a picture, as far as the server has looked. */
export interface PictureUse {
  key: string;
  account: string;
  /** 0 or 1, as is `isRemoved`. */
  wasNamed: number;
  unnamedDays: number;
  /** In days since 1970. */
  countedOn: number;
  isRemoved: number;
}

interface Part {
  content: Uint8Array<ArrayBuffer>;
}

/** Has what belonged to deleted accounts, until it is gone. */
export const NOBODY = '';

/** Bytes. */
const PART_SIZE = 500_000;
/** Pictures that are listed at a time. */
const STRETCH = 200;

export const digestOf = (content: Uint8Array): string => createHash('md5').update(content).digest('base64');

export class ObjectStore {
  readonly #find: StatementSync;
  readonly #knows: StatementSync;
  readonly #sizeOfAll: StatementSync;
  readonly #part: StatementSync;
  readonly #parts: StatementSync;
  readonly #put: StatementSync;
  readonly #putPart: StatementSync;
  readonly #removeParts: StatementSync;
  readonly #markRemoved: StatementSync;
  readonly #forget: StatementSync;
  readonly #disown: StatementSync;
  readonly #pictures: StatementSync;
  readonly #noteUse: StatementSync;

  constructor(database: DatabaseSync) {
    this.#find = database.prepare('SELECT type, digest, size FROM objects WHERE key = ? AND NOT isRemoved');
    this.#knows = database.prepare('SELECT 1 FROM objects WHERE key = ?');
    this.#sizeOfAll = database.prepare('SELECT total(size) AS size FROM objects WHERE account = ?');
    this.#part = database.prepare('SELECT content FROM objectParts WHERE object = ? AND part = ?');
    this.#parts = database.prepare('SELECT content FROM objectParts WHERE object = ? ORDER BY part');
    this.#put = database.prepare(
      'INSERT OR REPLACE INTO objects (key, account, type, digest, size) VALUES (?, ?, ?, ?, ?)',
    );
    this.#putPart = database.prepare('INSERT INTO objectParts (object, part, content) VALUES (?, ?, ?)');
    this.#removeParts = database.prepare('DELETE FROM objectParts WHERE object = ?');
    this.#markRemoved = database.prepare('UPDATE objects SET isRemoved = 1, size = 0 WHERE key = ?');
    this.#forget = database.prepare('DELETE FROM objects WHERE key = ?');
    this.#pictures = database.prepare(
      `SELECT key, account, wasNamed, unnamedDays, countedOn, isRemoved FROM objects
       WHERE key > ? AND account <> '${EVERYBODY}' AND (key NOT GLOB 'logs/*' OR account = '${NOBODY}')
       ORDER BY key LIMIT ${STRETCH}`,
    );
    this.#noteUse = database.prepare(
      'UPDATE objects SET (wasNamed, unnamedDays, countedOn) = (?, ?, ?) WHERE key = ?',
    );
    this.#disown = database.prepare(
      `UPDATE objects SET account = '${NOBODY}', isRemoved = 1
       WHERE account = ? AND key NOT IN (SELECT value FROM json_each(?))`,
    );
  }

  find(key: string): StoredObject | null {
    return (this.#find.get(key) as StoredObject | undefined) ?? null;
  }

  /** Also when it was removed here since. */
  knows(key: string): boolean {
    return this.#knows.get(key) !== undefined;
  }

  /** Bytes of everything that the account has put here. */
  sizeOfAll(account: string): number {
    return (this.#sizeOfAll.get(account) as { size: number }).size;
  }

  read(key: string): Buffer<ArrayBuffer> {
    return Buffer.concat((this.#parts.all(key) as unknown as Part[]).map(({ content }) => content));
  }

  /** Each part is read when the one before it is on its way. */
  stream(key: string): ReadableStream<Uint8Array<ArrayBuffer>> {
    let next = 0;
    const pull = (controller: ReadableStreamDefaultController<Uint8Array<ArrayBuffer>>) => {
      const part = this.#part.get(key, next) as Part | undefined;
      next += 1;
      if (part) controller.enqueue(part.content);
      else controller.close();
    };
    return new ReadableStream({ pull }, { highWaterMark: 0 });
  }

  /** Within a transaction. The parts of an object that was there go with it. */
  put(key: string, account: string, { type, digest }: ObjectHead, content: Uint8Array): void {
    this.#put.run(key, account, type, digest, content.length);
    for (let start = 0; start < content.length; start += PART_SIZE) {
      this.#putPart.run(key, start / PART_SIZE, content.subarray(start, start + PART_SIZE));
    }
  }

  /** Devices that still have a copy aren't asked for it. */
  remove(key: string): void {
    this.#removeParts.run(key);
    this.#markRemoved.run(key);
  }

  /** As if it had never been here. */
  forget(key: string): void {
    this.#forget.run(key);
  }

  /** The accounts' pictures, some at a time, those after `last`. */
  picturesAfter(last: string): PictureUse[] {
    return this.#pictures.all(last) as unknown as PictureUse[];
  }

  noteUse({ key, wasNamed, unnamedDays, countedOn }: PictureUse): void {
    this.#noteUse.run(wasNamed, unnamedDays, countedOn, key);
  }

  /**
   * From now on nobody gets them. They are forgotten one by one later: gigabytes at once would keep everybody waiting. `kept`: the keys of
   * those that stay.
   */
  disown(account: string, kept: readonly string[]): void {
    this.#disown.run(account, JSON.stringify(kept));
  }
}
