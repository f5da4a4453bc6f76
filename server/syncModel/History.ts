// Remembers every version of every record that a user wrote anywhere, to tell in the end which one must have won.
import { DOC_STATUS } from '#core/schema/docStatus.ts';
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import { SyncStatus } from '#core/schema/syncInfo.ts';
import { Tag } from '#core/schema/Tag.ts';
import { Task } from '#core/schema/Task.ts';
import { TaskCategory } from '#core/schema/TaskCategory.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import type { Exchange } from './FaultyNetwork.ts';

/** The classes that the simulated users write, and the property that tells their versions apart. */
export const WRITTEN_CLASSES = [
  { model: Tag, mark: 'title' },
  { model: Task, mark: 'title' },
  { model: RecurringTask, mark: 'originalTaskId' },
  { model: TaskCategory, mark: 'title' },
] as const;

export interface Version {
  mark: string;
  updatedAt: number;
  docStatus: number;
  /** The version that the user saw when they wrote this one. */
  parent: Version | null;
  /** Refused or dropped for good reasons: the user had lost the list. */
  isVoid: boolean;
  isAccepted: boolean;
}

/** A record on either side. */
export type AnyRecord = Record<string, unknown>;

const keyOf = (modelName: string, id: unknown) => `${modelName} ${id as string}`;
const timeOf = (updatedAt: unknown) => new Date(updatedAt as string).getTime();

export class History {
  readonly versions = new Map<string, Version[]>();

  find(modelName: string, record: AnyRecord): Version | null {
    const { mark } = WRITTEN_CLASSES.find(({ model }) => model.modelName === modelName)!;
    const all = this.versions.get(keyOf(modelName, record._id)) ?? [];
    return (
      all.find((version) => version.mark === record[mark] && version.updatedAt === timeOf(record.updatedAt)) ??
      null
    );
  }

  /** Writes down what happens in a database from now on. */
  follow(database: Database): void {
    for (const { model, mark } of WRITTEN_CLASSES) {
      const { modelName } = model;
      const present = new Map<string, { version: Version | null; isPending: boolean }>();
      const look = (record: AnyRecord) => {
        const isPending = (record.syncInfo as { status?: number }).status !== SyncStatus.SYNCED;
        const known = this.find(modelName, record);
        const parent = present.get(record._id as string)?.version ?? null;
        const version = known ?? (isPending ? this.#write(keyOf(modelName, record._id), record, mark, parent) : null);
        present.set(record._id as string, { version, isPending });
      };
      const records = database.objects(model);
      for (const record of records.items) look(record as unknown as AnyRecord);
      records.subscribe(({ items, insertions, newModifications, deletions }) => {
        for (const place of [...insertions, ...newModifications]) look(items[place] as unknown as AnyRecord);
        if (deletions.length === 0) return;
        for (const [id, { version, isPending }] of present) {
          if (database.find(model, id)) continue;
          if (isPending) refuse(version);
          present.delete(id);
        }
      });
    }
  }

  /** Learns from an upload which versions the server took. `stored` gives the server's record. */
  observe({ path, question, answer }: Exchange, stored: (modelName: string, id: string) => AnyRecord | null): void {
    if (!path.endsWith('sync/upload/integrated')) return;
    const entries = question.data as { modelName: string; data: AnyRecord[] }[];
    const models = (answer.models ?? {}) as Record<string, { failedItems?: { id: string }[] }>;
    for (const { modelName, data } of entries) {
      if (!WRITTEN_CLASSES.some(({ model }) => model.modelName === modelName)) continue;
      const refused = new Set(models[modelName]?.failedItems?.map(({ id }) => id));
      for (const record of data) {
        const version = this.find(modelName, record);
        const id = record._id as string;
        if (refused.has(id)) refuse(version);
        else if (version && this.find(modelName, stored(modelName, id) ?? {}) === version) {
          version.isAccepted = true;
          version.isVoid = false;
        }
      }
    }
  }

  /** Changes that the server makes by itself count like a user's. */
  serverWrote(modelName: string, record: AnyRecord): void {
    if (this.find(modelName, record)) return;
    const { mark } = WRITTEN_CLASSES.find(({ model }) => model.modelName === modelName)!;
    this.#write(keyOf(modelName, record._id), record, mark, null).isAccepted = true;
  }

  #write(key: string, record: AnyRecord, mark: string, parent: Version | null): Version {
    const version = {
      mark: record[mark] as string,
      updatedAt: timeOf(record.updatedAt),
      docStatus: (record.docStatus as number | null) ?? DOC_STATUS.NORMAL,
      parent,
      isVoid: false,
      isAccepted: false,
    };
    this.versions.set(key, [...(this.versions.get(key) ?? []), version]);
    return version;
  }
}

/** With it go the versions that it was made on, unless the server has them. */
function refuse(version: Version | null): void {
  for (let each = version; each && !each.isAccepted; each = each.parent) each.isVoid = true;
}
