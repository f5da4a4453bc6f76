// Everybody's records as the sync sends them: ids as lower-case hex, dates as ISO texts in UTC, links as ids. Whatever is
// written here reaches the devices of those who may see it. Who may write is for the callers to decide.
import type { DatabaseSync, StatementSync } from 'node:sqlite';
import { changeTimesAfter } from '#core/records/mergeVersions.ts';
import { DOC_STATUS } from '#core/schema/bookkeeping.ts';
import { hasParts } from '#core/schema/recordParts.ts';
import { ChangeLog } from './ChangeLog.ts';
import { type Place, placeOf, scopeOf } from './placeOf.ts';
import { readText } from './readText.ts';

export interface WireRecord {
  _id: string;
  [property: string]: unknown;
}

export interface StoredRecord {
  record: WireRecord;
  place: Place;
}

/** Both ends included. */
export interface DueWithin {
  days: readonly [first: string, last: string];
  /** For tasks with a clock time. */
  times: readonly [from: string, to: string];
}

interface Row extends Place {
  json: Uint8Array;
}

/** For `toRecord`. */
const JSON_BYTES = 'CAST(json AS BLOB) AS json';

/** Nobody reads this scope. It keeps the ids of deleted accounts in use, or devices would bring them back with what they have. */
const GONE = 'gone';

const toRecord = ({ json }: Pick<Row, 'json'>) => JSON.parse(readText(json)) as WireRecord;

/** As the app reads it: `tag` is the older form. */
const tagOf = (model: string, { tagId, tag }: WireRecord) =>
  model === 'TaskV1' ? ((tagId || tag || null) as string | null) : null;

/** The time of a change. It must beat the version that it was made on, also when a device's clock was fast. */
export function laterThan(previous: unknown, now: number): string {
  const previousTime = typeof previous === 'string' ? Date.parse(previous) : 0;
  return new Date(Math.max(now, previousTime + 1)).toISOString();
}

export class RecordStore {
  readonly changes: ChangeLog;
  readonly #clock: () => number;
  readonly #find: StatementSync;
  readonly #place: StatementSync;
  readonly #list: StatementSync;
  readonly #listAll: StatementSync;
  readonly #listDue: StatementSync;
  readonly #inList: StatementSync;
  readonly #ownInList: StatementSync;
  readonly #put: StatementSync;
  readonly #listsWithTag: StatementSync;
  readonly #dropUnusedTag: StatementSync;
  readonly #isInUse: StatementSync;
  readonly #removeOwn: StatementSync;
  readonly #removeList: StatementSync;

  constructor(database: DatabaseSync, clock: () => number) {
    this.changes = new ChangeLog(database, clock);
    this.#clock = clock;
    this.#find = database.prepare(
      `SELECT owner, list, ${JSON_BYTES} FROM records WHERE model = ? AND id = ?`,
    );
    this.#place = database.prepare('SELECT owner, list FROM records WHERE model = ? AND id = ?');
    this.#list = database.prepare(`SELECT ${JSON_BYTES} FROM records WHERE owner = ? AND model = ?`);
    this.#listAll = database.prepare(`SELECT ${JSON_BYTES} FROM records WHERE model = ? ORDER BY id`);
    this.#ownInList = database.prepare(
      `SELECT ${JSON_BYTES} FROM records WHERE owner = ? AND model = ? AND list = ?`,
    );
    this.#listDue = database.prepare(
      `SELECT ${JSON_BYTES} FROM records WHERE owner = ? AND model = 'TaskV1'
       AND (json ->> 'dateOnly' BETWEEN ? AND ? OR (json ->> 'dateOnly' IS NULL AND json ->> 'time' BETWEEN ? AND ?))`,
    );
    this.#inList = database.prepare(
      `SELECT ${JSON_BYTES} FROM changes INDEXED BY changesInOrder JOIN records USING (model, id)
       WHERE scope = ? AND model = ? AND farewell IS NULL`,
    );
    this.#put = database.prepare(
      `INSERT INTO records (model, id, owner, list, tag, json) VALUES (?, ?, ?, ?, ?, ?)
       ON CONFLICT DO UPDATE SET (owner, list, tag, json) = (excluded.owner, excluded.list, excluded.tag, excluded.json)`,
    );
    this.#listsWithTag = database.prepare(
      'SELECT DISTINCT list FROM records WHERE tag = ? AND list IS NOT NULL',
    );
    this.#dropUnusedTag = database.prepare(
      `DELETE FROM changes WHERE model = 'Tag' AND id = ? AND scope NOT IN (SELECT value FROM json_each(?))`,
    );
    this.#isInUse = database.prepare(
      `SELECT EXISTS (SELECT 1 FROM changes WHERE scope = ?1)
         OR EXISTS (SELECT 1 FROM changes WHERE model IN ('User', 'userData', 'Preference', 'TaskCategory') AND id = ?1)
         OR EXISTS (SELECT 1 FROM records WHERE owner = ?1 AND model <> 'ListMember') AS isInUse`,
    );
    this.#removeOwn = database.prepare('DELETE FROM records WHERE owner = ? AND list IS NULL');
    this.#removeList = database.prepare(
      'DELETE FROM records WHERE list = ?1 AND (model, id) IN (SELECT model, id FROM changes WHERE scope = ?1)',
    );
  }

  find(model: string, id: string): StoredRecord | null {
    const row = this.#find.get(model, id) as unknown as Row | undefined;
    return row ? { record: toRecord(row), place: { owner: row.owner, list: row.list } } : null;
  }

  get(model: string, id: string): WireRecord | null {
    return this.find(model, id)?.record ?? null;
  }

  /** Without reading the record, whose texts may be long. */
  findPlace(model: string, id: string): Place | null {
    return (this.#place.get(model, id) as unknown as Place | undefined) ?? null;
  }

  /** Everything of a class that belongs to one owner, also what is in a list. */
  list(owner: string, model: string): WireRecord[] {
    return (this.#list.all(owner, model) as unknown as Row[]).map(toRecord);
  }

  /** Everybody's, oldest first. For programs that look at the whole server. */
  listAll(model: string): WireRecord[] {
    return (this.#listAll.all(model) as unknown as Row[]).map(toRecord);
  }

  /** Tasks, as the devices search them: whole days by their text, all others by their time. Reads no others. */
  listDue(owner: string, { days, times }: DueWithin): WireRecord[] {
    return (this.#listDue.all(owner, ...days, ...times) as unknown as Row[]).map(toRecord);
  }

  inList(list: string, model: string): WireRecord[] {
    return (this.#inList.all(list, model) as unknown as Row[]).map(toRecord);
  }

  ownInList(owner: string, list: string, model: string): WireRecord[] {
    return (this.#ownInList.all(owner, model, list) as unknown as Row[]).map(toRecord);
  }

  /** The lists that the account has made or joined. */
  listsOf(account: string): readonly string[] {
    return (this.list(account, 'userData')[0]?.openListIds ?? []) as string[];
  }

  /**
   * Whether the id stands for an account, its settings or a list, or ever did so in the eyes of others. That it has left a list is known
   * also of an account that the server has lost.
   */
  isInUse(id: string): boolean {
    return (this.#isInUse.get(id) as { isInUse: number }).isInUse === 1;
  }

  placeOf(model: string, record: WireRecord): Place {
    return placeOf(model, record, (id) => {
      const list = this.findPlace('TaskCategory', id)?.list ?? null;
      // Devices choose the ids of sub-lists: one that names a lost list must not draw in what was written there.
      return list === id ? list : null;
    });
  }

  /** Replaces the whole record. */
  put(model: string, record: WireRecord): void {
    const { _id: id } = record;
    const place = this.placeOf(model, record);
    const scope = scopeOf(place);
    const placeBefore = this.findPlace(model, id);
    const scopeBefore = placeBefore ? scopeOf(placeBefore) : scope;
    const moved = scopeBefore === scope ? null : this.get(model, id);
    const serverUpdatedAt = new Date(this.changes.nextStamp()).toISOString();
    const json = JSON.stringify({ ...record, serverUpdatedAt });
    this.#put.run(model, id, place.owner, place.list, tagOf(model, record), json);

    if (moved) this.changes.note(scopeBefore, model, id, farewell(model, moved, record));
    this.changes.note(scope, model, id);
    if (model === 'User') this.changes.renew(model, id);
    if (model === 'Tag') this.#shareTag(id, place.owner);
    if (model === 'TaskV1') this.#shareTagOf(record, place);
  }

  /** A change that the server makes by itself. It wins over every version that a device has sent so far. */
  change(model: string, record: WireRecord, changes: Partial<WireRecord>): void {
    const updatedAt = laterThan(record.updatedAt, this.#clock());
    const changeTimes = changeTimesAfter(model, record, changes, updatedAt);
    this.put(model, { ...record, ...changes, changeTimes, updatedAt });
  }

  /** Of what the server alone writes, devices may have a later version that it has lost. This one is to count again. */
  insist(model: string, record: WireRecord): void {
    const updatedAt = laterThan(record.updatedAt, this.#clock());
    const times = changeTimesAfter(model, record, {}, updatedAt);
    const changeTimes = hasParts(model) ? { ...times, rest: Date.parse(updatedAt) } : times;
    this.put(model, { ...record, changeTimes, updatedAt });
  }

  /** Deletes softly, so that the deletion reaches the devices. */
  remove(model: string, record: WireRecord): void {
    const softDeletedAt = new Date(this.#clock()).toISOString();
    this.change(model, record, { docStatus: DOC_STATUS.SOFT_DELETE, softDeletedAt });
  }

  /** What an account has outside lists, gone without a trace but its id. */
  forgetAccount(account: string): void {
    this.#removeOwn.run(account);
    this.changes.forget(account);
    this.changes.note(GONE, 'User', account, {});
  }

  forgetList(list: string): void {
    this.#removeList.run(list);
    this.changes.forget(list);
  }

  /** The others in the list see the account, and the tags that it has put on tasks there. */
  enterList(account: string, list: string): void {
    this.changes.note(list, 'User', account);
    for (const { _id } of this.list(account, 'Tag')) this.#shareTag(_id, account);
  }

  /** They keep what they know of it: `user` as it was, and its tags. Later changes are no longer theirs to see. */
  leaveList(account: string, list: string, user: WireRecord): void {
    this.changes.note(list, 'User', account, user);
    for (const tag of this.list(account, 'Tag')) {
      if (this.changes.has(list, 'Tag', tag._id)) this.changes.note(list, 'Tag', tag._id, tag);
    }
  }

  /** Those who share a list see the tags that its tasks carry, as long as the tag's owner is one of them. */
  #shareTag(id: string, owner: string): void {
    const lists = (this.#listsWithTag.all(id) as { list: string }[]).map(({ list }) => list);
    const shared = lists.length > 0 ? this.listsOf(owner) : [];
    for (const list of lists) if (shared.includes(list)) this.changes.note(list, 'Tag', id);
    this.#dropUnusedTag.run(id, JSON.stringify([owner, ...lists]));
  }

  #shareTagOf(task: WireRecord, { list }: Place): void {
    const id = tagOf('TaskV1', task);
    if (list === null || id === null || this.changes.has(list, 'Tag', id)) return;
    const tag = this.find('Tag', id);
    if (tag && this.listsOf(tag.place.owner).includes(list)) this.changes.note(list, 'Tag', id);
  }
}

/**
 * What remains for those who lose sight of a record: the version that they knew, deleted. A millisecond older than the move,
 * so that it loses against the record itself wherever somebody sees both places.
 */
function farewell(model: string, known: WireRecord, moved: WireRecord): WireRecord {
  const movedAt = moved.updatedAt ? Date.parse(moved.updatedAt as string) : 0;
  const knownAt = known.updatedAt ? Date.parse(known.updatedAt as string) : 0;
  const updatedAt = new Date(Math.max(movedAt - 1, knownAt)).toISOString();
  const changeTimes = changeTimesAfter(model, known, {}, updatedAt);
  return { ...known, docStatus: DOC_STATUS.SOFT_DELETE, softDeletedAt: updatedAt, changeTimes, updatedAt };
}
