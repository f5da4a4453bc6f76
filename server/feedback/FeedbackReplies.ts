// What users and the service write to each other about a piece of feedback. The feedback itself is a `Suggestion` record.
import type { DatabaseSync, StatementSync } from 'node:sqlite';
import type { WireRecord } from '../storage/RecordStore.ts';

export interface FeedbackReply {
  /** The account that wrote it; null: the service did. */
  author: string | null;
  /** Epoch milliseconds. */
  createdAt: number;
  content: string;
}

export class FeedbackReplies {
  readonly #list: StatementSync;
  readonly #add: StatementSync;

  constructor(database: DatabaseSync) {
    this.#list = database.prepare(
      'SELECT author, createdAt, content FROM feedbackReplies WHERE feedback = ? ORDER BY number',
    );
    this.#add = database.prepare(
      'INSERT INTO feedbackReplies (feedback, account, author, createdAt, content) VALUES (?, ?, ?, ?, ?)',
    );
  }

  /** Oldest first. */
  list(feedback: string): FeedbackReply[] {
    return this.#list.all(feedback) as unknown as FeedbackReply[];
  }

  add({ _id, createdBy }: WireRecord, { author, createdAt, content }: FeedbackReply): void {
    this.#add.run(_id, createdBy as string, author, createdAt, content);
  }
}
