// Remembers every version of every record that a user wrote anywhere, to tell in the end which one must have won.
import { DOC_STATUS, SyncStatus } from '#core/schema/bookkeeping.ts';
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import { Tag } from '#core/schema/Tag.ts';
import { Task } from '#core/schema/Task.ts';
import { TaskCategory } from '#core/schema/TaskCategory.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import type { LiveRecord } from '#platform/objectdb/LiveRecord.ts';
import type { Exchange } from './FaultyNetwork.ts';

/** A record on either side. */
export type AnyRecord = Record<string, unknown>;

/** The classes that the simulated users write: which property names a record's version, and which link nobody changes. */
export const WRITTEN_CLASSES = [
  { model: Tag, mark: 'title', link: 'createdBy' },
  { model: Task, mark: 'title', link: 'tag' },
  { model: RecurringTask, mark: 'originalTaskId', link: 'task' },
  { model: TaskCategory, mark: 'title', link: 'createdBy' },
] as const;

export function markOf(modelName: string, record: AnyRecord): string {
  const { mark } = WRITTEN_CLASSES.find(({ model }) => model.modelName === modelName)!;
  return record[mark] as string;
}

export interface Version {
  mark: string;
  /** Of its latest change: the steps after a sync complete what a user wrote. */
  updatedAt: number;
  docStatus: number;
  /** The version that the user saw when they wrote this one. */
  parent: Version | null;
  isAccepted: boolean;
  /** Refused or dropped for good reasons: the user had lost the list. */
  isVoid: boolean;
  /** The id that the link holds. */
  link: string | null;
}

type Versions = Map<string, Version>;

export class History {
  /** By class name and id, then by mark. */
  readonly records = new Map<string, Versions>();

  /** Writes down what users write in a database from now on. */
  follow(database: Database): void {
    for (const { model, link } of WRITTEN_CLASSES) {
      const { modelName } = model;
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
            ? this.#write(modelName, record, parent, database.linkId(live, link))
            : this.#find(modelName, record),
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

  /** Learns from an upload which versions the server took. `stored` gives the server's record. */
  observe(
    { path, question, answer }: Exchange,
    stored: (modelName: string, id: string) => AnyRecord | null,
  ): void {
    if (!path.endsWith('sync/upload/integrated')) return;
    const entries = question.data as { modelName: string; data: AnyRecord[] }[];
    const models = answer.models as Record<string, { failedItems: { id: string }[] }>;
    for (const { modelName, data } of entries) {
      const refused = new Set(models[modelName]!.failedItems.map(({ id }) => id));
      for (const record of data) {
        const version = this.#find(modelName, record);
        const id = record._id as string;
        if (!version) continue;
        if (refused.has(id)) drop(version);
        else if (markOf(modelName, stored(modelName, id)!) === version.mark) {
          version.isAccepted = true;
          version.isVoid = false;
        }
      }
    }
  }

  #find(modelName: string, record: AnyRecord): Version | null {
    const versions = this.records.get(`${modelName} ${record._id as string}`);
    return versions?.get(markOf(modelName, record)) ?? null;
  }

  #write(modelName: string, record: AnyRecord, parent: Version | null, link: string | null): Version {
    const key = `${modelName} ${record._id as string}`;
    const versions = this.records.get(key) ?? new Map<string, Version>();
    this.records.set(key, versions);
    const mark = markOf(modelName, record);
    const known = versions.get(mark);
    const version = known ?? {
      mark,
      parent,
      isAccepted: false,
      isVoid: false,
      updatedAt: 0,
      docStatus: 0,
      link,
    };
    version.updatedAt = Math.max(version.updatedAt, (record.updatedAt as Date).getTime());
    version.docStatus = (record.docStatus as number | null) ?? DOC_STATUS.NORMAL;
    versions.set(mark, version);
    return version;
  }
}

/** With it go the versions that it was made on, unless the server has them. */
function drop(version: Version | null): void {
  for (let each = version; each && !each.isAccepted; each = each.parent) each.isVoid = true;
}
