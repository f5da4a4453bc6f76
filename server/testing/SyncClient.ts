// A device as the server sees it: it uploads, downloads to the end and remembers its positions.
import { Tag } from '#core/schema/Tag.ts';
import { Task } from '#core/schema/Task.ts';
import type { Server } from '../createServer.ts';
import { newRecord } from '../storage/newRecord.ts';
import type { WireRecord } from '../storage/RecordStore.ts';
import { type Answer, callServer } from './callServer.ts';

type Entry = { modelName: string; changes: WireRecord[]; lastSyncTime: string; lastId: string };
type Position = Pick<Entry, 'lastSyncTime' | 'lastId'>;
interface Page {
  data: { single: Entry[]; openlist: Record<string, { models: Entry[]; contentUpdatedAt?: string }> };
  hasMore: boolean;
  nextCursor: unknown;
  progress: { tableProgress: number };
}

const SINGLE = ['TaskV1', 'Tag', 'User', 'userData', 'ListNotification', 'Note', 'Suggestion', 'Theme'];

export class SyncClient {
  readonly userId: string;
  /** What the device holds by now, by class and id. */
  readonly held = new Map<string, WireRecord>();
  pages: Page[] = [];
  readonly #server: Server;
  readonly #token: string;
  readonly #single: Record<string, Position | object> = Object.fromEntries(SINGLE.map((name) => [name, {}]));
  readonly #openlist: Record<string, Record<string, Position | string>> = {};

  constructor(server: Server, userId: string) {
    this.#server = server;
    this.userId = userId;
    this.#token = server.backend.tokens.issue({
      account: userId,
      expiresAt: Number.MAX_SAFE_INTEGER,
      viewing: false,
    });
  }

  call(path: string, body: object): Promise<Answer> {
    return callServer(this.#server, `v3/${path}`, body, this.#token);
  }

  /** Gives the answer for the class of the records. */
  async upload(modelName: string, ...data: unknown[]) {
    const answer = await this.call('sync/upload/integrated', { data: [{ modelName, data }] });
    return (answer.data.models as Record<string, { failedItems: object[]; needsRefresh: boolean }>)[
      modelName
    ]!;
  }

  async download(): Promise<void> {
    this.pages = [];
    let page: Page | undefined;
    do {
      const question = { single: this.#single, openlist: this.#openlist, cursor: page?.nextCursor };
      page = (await this.call('sync/download/integrated', question)).data as unknown as Page;
      this.pages.push(page);
      for (const entry of page.data.single) this.#single[entry.modelName] = this.#apply(entry);
      for (const [list, { models, contentUpdatedAt }] of Object.entries(page.data.openlist)) {
        const state = (this.#openlist[list] ??= {});
        for (const entry of models) state[entry.modelName] = this.#apply(entry);
        if (contentUpdatedAt) state.__watermark = contentUpdatedAt;
      }
    } while (page.hasMore);
  }

  get(modelName: string, id: string): WireRecord | undefined {
    return this.held.get(`${modelName} ${id}`);
  }

  #apply({ modelName, changes, lastSyncTime, lastId }: Entry): Position {
    for (const record of changes) {
      const key = `${modelName} ${record._id}`;
      const held = this.held.get(key);
      const wins = !held || record.docStatus === 100 || String(record.updatedAt) >= String(held.updatedAt);
      if (wins) this.held.set(key, record);
    }
    return { lastSyncTime, lastId };
  }
}

export const at = (second: number) => new Date(Date.UTC(2025, 2, 7, 0, 0, second)).toISOString();

export const task = (_id: string, second: number, more: object = {}): WireRecord =>
  newRecord(Task, { _id, title: _id, repeat: 0, level: 0, updatedAt: at(second), docStatus: 0, ...more });

export const tag = (_id: string, second: number, more: object = {}): WireRecord =>
  newRecord(Tag, { _id, title: _id, color: '#123456', createdAt: at(0), updatedAt: at(second), ...more });
