// What users and the service write to each other about a piece of feedback. The feedback itself is a `Suggestion` record.
import type { DatabaseSync, StatementSync } from 'node:sqlite';
import type { RecordStore, WireRecord } from '../storage/RecordStore.ts';

export interface FeedbackReply {
  /** The account that wrote it; null: the service did. */
  author: string | null;
  /** Epoch milliseconds. */
  createdAt: number;
  content: string;
}

interface Tools {
  database: DatabaseSync;
  records: RecordStore;
}

export class FeedbackReplies {
  readonly #records: RecordStore;
  readonly #list: StatementSync;
  readonly #add: StatementSync;
  readonly #unannounced: StatementSync;
  readonly #setAnnounced: StatementSync;

  constructor({ database, records }: Tools) {
    this.#records = records;
    this.#list = database.prepare(
      'SELECT author, createdAt, content FROM feedbackReplies WHERE feedback = ? ORDER BY number',
    );
    this.#add = database.prepare(
      'INSERT INTO feedbackReplies (feedback, account, author, createdAt, content) VALUES (?, ?, ?, ?, ?)',
    );
    this.#unannounced = database.prepare(
      'SELECT DISTINCT feedback FROM feedbackReplies WHERE account = ? AND author IS NULL AND NOT isAnnounced',
    );
    this.#setAnnounced = database.prepare(
      'UPDATE feedbackReplies SET isAnnounced = 1 WHERE account = ? AND NOT isAnnounced',
    );
  }

  /** Oldest first. */
  list(feedback: string): FeedbackReply[] {
    return this.#list.all(feedback) as unknown as FeedbackReply[];
  }

  add({ _id, createdBy }: WireRecord, { author, createdAt, content }: FeedbackReply): void {
    this.#add.run(_id, createdBy as string, author, createdAt, content);
  }

  /**
   * Marks the account's feedback that the service has answered as unread. The answer comes from a program beside the server,
   * which can't do it: this server alone knows the order of changes by which devices find what is new.
   */
  announce(account: string): void {
    const answered = this.#unannounced.all(account) as { feedback: string }[];
    if (answered.length === 0) return;
    for (const { feedback } of answered) {
      const record = this.#records.get('Suggestion', feedback);
      if (record) this.#records.change('Suggestion', record, { toClient: true, hasRead: false });
    }
    this.#setAnnounced.run(account);
  }
}
