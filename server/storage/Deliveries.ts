// What a program beside the server has for its users. Only the server itself may write records, because it counts their changes in
// memory; so it waits here, and each account gets it with its next sync.
import type { DatabaseSync, StatementSync } from 'node:sqlite';
import { ListNotification } from '#core/schema/ListNotification.ts';
import { newRecord, newStamps } from './newRecord.ts';
import type { RecordStore } from './RecordStore.ts';

interface Announcement {
  title: string;
  content: string;
  /** An address that belongs to it. */
  actionUrl?: string;
}

/** Feedback is named by its id. `madeAt`: epoch milliseconds, which earlier versions didn't note. */
type Delivery = { answeredFeedback: string } | { announcement: Announcement; madeAt?: number };

interface Tools {
  database: DatabaseSync;
  records: RecordStore;
  newId: () => string;
  clock: () => number;
}

/** `type` of an announcement in the inbox. */
const TEXT = 1000;
const WITH_LINK = 1001;

export class Deliveries {
  readonly #tools: Tools;
  readonly #add: StatementSync;
  readonly #addForAll: StatementSync;
  readonly #list: StatementSync;
  readonly #remove: StatementSync;

  constructor(tools: Tools) {
    const { database } = tools;
    this.#tools = tools;
    this.#add = database.prepare('INSERT INTO deliveries (account, json) VALUES (?, ?)');
    this.#addForAll = database.prepare(
      "INSERT INTO deliveries (account, json) SELECT id, ? FROM records WHERE model = 'User'",
    );
    this.#list = database.prepare('SELECT json FROM deliveries WHERE account = ? ORDER BY number');
    this.#remove = database.prepare('DELETE FROM deliveries WHERE account = ?');
  }

  add(account: string, delivery: Delivery): void {
    this.#add.run(account, JSON.stringify(delivery));
  }

  /** Whoever has an account by now gets it. Gives their number. */
  announce(announcement: Announcement): number {
    const delivery: Delivery = { announcement, madeAt: this.#tools.clock() };
    const { changes } = this.#addForAll.run(JSON.stringify(delivery));
    return Number(changes);
  }

  handOver(account: string): void {
    const waiting = this.#list.all(account) as { json: string }[];
    if (waiting.length === 0) return;
    for (const { json } of waiting) {
      const delivery = JSON.parse(json) as Delivery;
      if ('announcement' in delivery) this.#putIntoInbox(account, delivery.announcement, delivery.madeAt);
      else this.#markAsAnswered(delivery.answeredFeedback);
    }
    this.#remove.run(account);
  }

  #putIntoInbox(account: string, announcement: Announcement, madeAt = this.#tools.clock()): void {
    const { records, newId } = this.#tools;
    const notice = {
      _id: newId(),
      userId: account,
      createdBy: account,
      type: announcement.actionUrl ? WITH_LINK : TEXT,
      hasRead: false,
      ...announcement,
      ...newStamps(madeAt),
    };
    records.put('ListNotification', newRecord(ListNotification, notice));
  }

  #markAsAnswered(feedback: string): void {
    const { records } = this.#tools;
    const record = records.get('Suggestion', feedback);
    if (record) records.change('Suggestion', record, { toClient: true, hasRead: false });
  }
}
