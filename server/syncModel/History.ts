// Remembers every version of every record that a user wrote anywhere, to tell in the end which one must have won.
import { timesOf } from '#core/records/timesOf.ts';
import { DOC_STATUS, isDeleted, SyncStatus } from '#core/schema/bookkeeping.ts';
import { partOf } from '#core/schema/recordParts.ts';
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import { Tag } from '#core/schema/Tag.ts';
import { Task } from '#core/schema/Task.ts';
import { TaskCategory } from '#core/schema/TaskCategory.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import type { LiveRecord } from '#platform/objectdb/LiveRecord.ts';
import { copiedParts } from '#tasks/recurring/copiedParts.ts';
import type { RecordStore } from '../storage/RecordStore.ts';
import type { Exchange } from './FaultyNetwork.ts';

/** A record on either side. */
export type AnyRecord = Record<string, unknown>;

/** What the simulated users write: a text of which no two versions are alike, and a link beside it that nobody changes. */
export const WRITTEN_TEXTS = [
  { model: Tag, mark: 'title', link: 'createdBy' },
  { model: Task, mark: 'title', link: 'tag' },
  { model: RecurringTask, mark: 'originalTaskId', link: 'task' },
  { model: TaskCategory, mark: 'title', link: 'createdBy' },
] as const;
type WrittenText = (typeof WRITTEN_TEXTS)[number];

export interface Version {
  mark: string;
  /** When it was written; 0 when nobody wrote it on this very record. */
  updatedAt: number;
  isDeleted: boolean;
  isHardDeleted: boolean;
  /** Of an untouched day: nobody has written it. */
  isCopied: boolean;
  /** The version that the user saw when they wrote this one. */
  parent: Version | null;
  isAccepted: boolean;
  /** The server went on from a backup without it. */
  isLost: boolean;
  /** Refused or dropped for good reasons: the user had lost the list. */
  isVoid: boolean;
  /** In which it was written, or seen first. */
  list: string | null;
  /** The id that the link holds. Missing where it must be another one: a copy of a series has a template of its own. */
  link?: string | null;
}

type Versions = Map<string, Version>;

/** One that somebody has added to the description of a task. */
interface Word {
  taskId: string;
  isDeleted: boolean;
}

export class History {
  readonly words = new Map<string, Word>();
  /** By class name, property and id, then by mark. */
  readonly texts = new Map<string, Versions>();
  /** The server went on from a backup. */
  hasLostData = false;
  /** Ids of records that may have any version, or none. */
  readonly leftOut = new Set<string>();
  /** Where each mark was written first. */
  readonly #origins = new Map<string, Version>();

  /** Writes down what users write in a database from now on. */
  follow(database: Database): void {
    for (const text of WRITTEN_TEXTS) {
      const { model, link } = text;
      const present = new Map<string, Version | null>();
      const look = (live: LiveRecord) => {
        const record = live as unknown as AnyRecord;
        const id = record._id as string;
        const { status } = record.syncInfo as { status?: number };
        const parent = present.get(id) ?? null;
        const isWritten = status !== SyncStatus.SYNCED;
        present.set(
          id,
          isWritten
            ? this.#write(text, record, parent, database.linkId(live, link))
            : this.#find(text, record),
        );
      };
      const records = database.objects(model);
      for (const record of records.items) look(record);
      records.subscribe(({ items, insertions, newModifications, deletions }) => {
        for (const place of [...insertions, ...newModifications]) look(items[place]!);
        if (deletions.length === 0) return;
        for (const [id, version] of present) {
          if (database.find(model, id)) continue;
          drop(version);
          present.delete(id);
        }
      });
    }
  }

  /**
   * Gives what has to be called when the server goes on from a backup made now. `held` is what the devices still have of a record: no
   * other words can come back.
   */
  backUp(): (held: (id: string) => string) => void {
    const all = [...this.texts.values()].flatMap((versions) => [...versions.values()]);
    const accepted = new Set(all.filter(({ isAccepted }) => isAccepted));
    return (held) => {
      this.hasLostData = true;
      for (const [key, versions] of this.texts) {
        const id = key.split(' ')[2]!;
        if (this.leftOut.has(id)) continue;
        const words = held(id);
        for (const version of versions.values()) {
          if (accepted.has(version)) continue;
          version.isLost = true;
          if (!words.includes(`"${version.mark}"`))
            Object.assign(version, { isAccepted: true, isVoid: true });
        }
      }
    };
  }

  /** Learns from an upload which versions the server took. */
  observe({ path, question, answer }: Exchange, records: RecordStore): void {
    if (!path.endsWith('sync/upload/integrated')) return;
    const entries = question.data as { modelName: string; data: AnyRecord[] }[];
    const models = answer.models as Record<string, { failedItems: { id: string }[] }> | undefined;
    // A server that has been started anew takes nothing before the device knows of it.
    if (!models) return;
    for (const text of WRITTEN_TEXTS) {
      const { modelName } = text.model;
      const refused = new Set(models[modelName]?.failedItems.map(({ id }) => id));
      for (const record of entries.find((entry) => entry.modelName === modelName)?.data ?? []) {
        const version = this.#find(text, record);
        const id = record._id as string;
        if (!version) continue;
        // Of a record that lies elsewhere by now, the server takes what is new, and the device gives its version up.
        if (records.get(modelName, id)?.[text.mark] === version.mark) {
          Object.assign(version, { isAccepted: true, isVoid: false, isLost: false });
        } else if (refused.has(id)) drop(version);
      }
    }
  }

  #find(text: WrittenText, record: AnyRecord): Version | null {
    const versions = this.#versionsOf(text, record);
    const mark = record[text.mark] as string;
    const known = versions.get(mark);
    // It came with the record, from a series or from one that is out of its writer's reach by now.
    const origin = known ? undefined : this.#origins.get(mark);
    if (origin) {
      const { link, ...same } = origin;
      const updatedAt = timesOf(record)(partOf(text.model.modelName, text.mark));
      versions.set(mark, {
        ...same,
        ...(text.model === Task && { link }),
        list: listOf(record),
        updatedAt,
        parent: null,
        isAccepted: true,
        isVoid: false,
        isLost: false,
      });
    }
    return versions.get(mark) ?? null;
  }

  #versionsOf(text: WrittenText, record: AnyRecord): Versions {
    const key = keyOf(text, record);
    const versions = this.texts.get(key) ?? new Map<string, Version>();
    this.texts.set(key, versions);
    return versions;
  }

  #write(text: WrittenText, record: AnyRecord, parent: Version | null, link: string | null): Version {
    const versions = this.#versionsOf(text, record);
    const mark = record[text.mark] as string;
    const isCopied = record instanceof Task && copiedParts(record)(text.mark);
    const known = isCopied ? versions.get(mark) : this.#find(text, record);
    const version = known ?? {
      mark,
      parent,
      isAccepted: false,
      isLost: false,
      isVoid: false,
      updatedAt: isCopied ? 0 : (record.updatedAt as Date).getTime(),
      isDeleted: false,
      isHardDeleted: false,
      isCopied,
      list: listOf(record),
      link,
    };
    version.isDeleted ||= isDeleted(record.docStatus as number | null);
    version.isHardDeleted ||= record.docStatus === DOC_STATUS.HARD_DELETE;
    versions.set(mark, version);
    if (!this.#origins.has(mark)) this.#origins.set(mark, version);
    return version;
  }
}

const listOf = ({ categoryId, mainListId }: AnyRecord) => (categoryId ?? mainListId ?? null) as string | null;

const keyOf = ({ model, mark }: WrittenText, { _id }: AnyRecord) =>
  `${model.modelName} ${mark} ${_id as string}`;

/** With it go the versions that it was made on, unless the server has them. */
function drop(version: Version | null): void {
  const isGone = ({ isVoid, isAccepted, isLost }: Version) => isVoid || !isAccepted || isLost;
  for (let each = version; each && isGone(each); each = each.parent) each.isVoid = true;
}
