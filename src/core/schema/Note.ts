// A weekly journal entry with the review that the server writes into it.
import { model } from '#platform/objectdb/model.ts';
import { bool, date, dictionary, int, link, list, objectId, opt, text } from '#platform/objectdb/schema.ts';
import { bookkeeping, owned, strictStamps } from './bookkeeping.ts';

export const NOTE_AI_STATUS = { GENERATING: 1, READY: 2, FAILED: 3 } as const;

interface AiSummary {
  opening?: string;
  body?: string;
  closing?: string;
}

interface AiStats {
  taskTotal?: number;
  taskCompleted?: number;
  diaryCount?: number;
}

/** What the server writes into an entry: its review. Of that, only the read mark is the device's. */
export const isReviewProperty = (name: string): boolean => /^ai[A-Z]/.test(name) && name !== 'aiHasRead';

export class Note extends model('Note', {
  _id: objectId,
  title: text,
  content: text,
  rating: int,
  /** Former single picture, now in `attachment`. */
  imgUrl: opt(text),
  emotion: link('EmotionItem'),
  attachment: list(text),
  /** First day of the journal's week. */
  startDate: date,
  startDateString: opt(text),
  aiSummary: dictionary<AiSummary>(),
  aiHighlights: list(text),
  aiMood: opt(text),
  aiStatus: opt(int),
  aiHasRead: opt(bool),
  aiGenerateCount: opt(int),
  aiGeneratedAt: opt(date),
  aiStats: dictionary<AiStats>(),
  aiHasPreviousVersion: opt(bool),
  ...owned,
  ...strictStamps,
  ...bookkeeping,
}) {}

declare module '#platform/objectdb/schema.ts' {
  interface Classes {
    Note: Note;
  }
}
