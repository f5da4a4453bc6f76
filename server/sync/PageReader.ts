// Puts together one page of a download: what changed for an account since the positions that its device names.
import { toMember } from '../lists/SharedLists.ts';
import { WrittenJson } from '../reply.ts';
import { type Position, START, type Stretch } from '../storage/ChangeLog.ts';
import { EVERYBODY } from '../storage/placeOf.ts';
import { readText } from '../storage/readText.ts';
import type { RecordStore, WireRecord } from '../storage/RecordStore.ts';
import { type ModelEntry, newRoom, readModel, type Room, toIsoTime } from './readModel.ts';

interface ListState {
  positions: Record<string, Position>;
  /** The state of the list that the device has in full. */
  watermark: string | null;
}

interface PageRequest {
  single: Record<string, Position>;
  openlist: Record<string, ListState>;
}

interface ListEntry {
  models: ModelEntry[];
  /** Only on the page that completes the list. */
  contentUpdatedAt?: string;
}

/** Targets before the records that point to them; all others follow. */
const ORDER = [
  'User',
  'userData',
  'Tag',
  'EmotionItem',
  'Emotion',
  'TaskV1',
  'Note',
  'RecurringTaskV1',
  'RecurringTaskDateRecord',
];

/**
 * The list comes before its contents: a device that loses the list halfway finds by it what to remove. Its members come first: by
 * them a device can bring back a list that the server has lost.
 */
const LIST_MODELS = [
  'User',
  'ListMember',
  'TaskCategory',
  'Tag',
  'TaskV1',
  'RecurringTaskV1',
  'RecurringTaskDateRecord',
];

/** Lists that an account has made and deleted again. A device names those last that it has heard of last. */
const MOST_DELETED = 1000;

const inOrder = (models: string[]): string[] => [
  ...ORDER.filter((model) => models.includes(model)),
  ...models.filter((model) => !ORDER.includes(model)),
];

export class PageReader {
  /** Whether another page follows. */
  hasMore = false;
  sent = 0;
  /** Classes and lists without anything left to send. */
  completed = 0;
  readonly #records: RecordStore;
  readonly #account: string;
  readonly #room: Room;
  readonly #request: PageRequest;
  readonly #lists: readonly string[];

  constructor(records: RecordStore, account: string, size: number, request: PageRequest) {
    this.#records = records;
    this.#account = account;
    this.#room = newRoom(size);
    this.#request = request;
    const lists = records.listsOf(account);
    // The account's own deleted lists are told only to devices that still know them. A sub-list is none: devices choose its id,
    // and it may be that of somebody else's account.
    const isOwn = (id: string) => {
      const place = records.findPlace('TaskCategory', id);
      return place?.owner === account && place.list === id;
    };
    const others = Object.keys(request.openlist).filter((id) => !lists.includes(id));
    const deleted = others.slice(-MOST_DELETED).filter(isOwn);
    this.#lists = [...lists, ...deleted];
  }

  get total(): number {
    return Object.keys(this.#request.single).length + this.#lists.length;
  }

  /** One class is finished before the next. Those without news are left out. */
  readSingle(): ModelEntry[] {
    const entries: ModelEntry[] = [];
    for (const stretch of this.#ownStretches()) {
      this.#take(stretch, entries);
      if (this.hasMore) break;
      this.completed += 1;
    }
    return entries;
  }

  /** Only after the account's own records: they tell which lists it belongs to. */
  readLists(): Record<string, ListEntry> {
    const entries: Record<string, ListEntry> = {};
    for (const list of this.#lists) {
      if (this.hasMore) break;
      const contentUpdatedAt = toIsoTime(this.#records.changes.newest(list, LIST_MODELS));
      if (contentUpdatedAt !== this.#request.openlist[list]?.watermark) {
        const models = this.#readList(list);
        entries[list] = this.hasMore ? { models } : { models, contentUpdatedAt };
      }
      if (!this.hasMore) this.completed += 1;
    }
    return entries;
  }

  /** Changes that the request asks for, on all pages together. */
  countAll(): number {
    const stretches = [...this.#ownStretches(), ...this.#lists.flatMap((list) => this.#listStretches(list))];
    return stretches.reduce((sum, stretch) => sum + this.#records.changes.count(stretch), 0);
  }

  #ownStretches(): Stretch[] {
    const { single } = this.#request;
    const scopes = [this.#account, EVERYBODY] as const;
    return inOrder(Object.keys(single)).map((model) => ({ scopes, model, after: single[model]! }));
  }

  #listStretches(list: string): Stretch[] {
    const positions = this.#request.openlist[list]?.positions ?? {};
    return LIST_MODELS.map((model) => ({ scopes: [list], model, after: positions[model] ?? START }));
  }

  #readList(list: string): ModelEntry[] {
    const entries: ModelEntry[] = [];
    for (const stretch of this.#listStretches(list)) {
      this.#take(stretch, entries);
      if (this.hasMore) break;
    }
    const users = entries.find(({ modelName }) => modelName === 'User');
    if (users) users.changes = this.#asMembers(users.changes);
    return entries;
  }

  /** The account's own record comes whole, by itself. */
  #asMembers(users: readonly WrittenJson[]): WrittenJson[] {
    return users
      .map(({ bytes }) => JSON.parse(readText(bytes)) as WireRecord)
      .filter(({ _id }) => _id !== this.#account)
      .map((user) => new WrittenJson(Buffer.from(JSON.stringify(toMember(user)))));
  }

  #take(stretch: Stretch, entries: ModelEntry[]): void {
    const entry = readModel(this.#records.changes, stretch, this.#room);
    this.sent += entry.changes.length;
    this.hasMore = entry.hasMore;
    if (entry.changes.length > 0) entries.push(entry);
  }
}
