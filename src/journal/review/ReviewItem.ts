// A weekly review as the reveal and the poster take it: a copy that stays as it is when the journal changes.
import { dateFromDateOnly, formatDateToYMD, knownDay } from '#core/dates/day.ts';
import type { Note } from '#core/schema/Note.ts';

export interface WeekCounts {
  taskTotal: number;
  taskCompleted: number;
  diaryCount: number;
}

export interface ReviewItem {
  /** The journal's; "preview" for the preview. */
  _id: string;
  /** The week's first day here: the instant in the journal may lie in the week before. */
  startDate: Date;
  startDateString: string;
  summary: { opening: string; body: string; closing: string };
  highlights: string[];
  /** One keyword for the week. */
  mood: string;
  /** A value of `NOTE_AI_STATUS`, or 0. */
  status: number;
  hasRead: boolean;
  /** What the review was based on. */
  stats?: WeekCounts;
}

/** null for a review from before the numbers were kept. */
export const countsOf = ({ aiStats }: Pick<Note, 'aiStats'>): WeekCounts | null =>
  typeof aiStats.taskTotal === 'number'
    ? {
        taskTotal: aiStats.taskTotal,
        taskCompleted: aiStats.taskCompleted ?? 0,
        diaryCount: aiStats.diaryCount ?? 0,
      }
    : null;

export function toReviewItem(note: Note): ReviewItem {
  const { opening = '', body = '', closing = '' } = note.aiSummary;
  const stats = countsOf(note);
  const firstDay = knownDay(note.startDateString) ?? formatDateToYMD(note.startDate);
  return {
    _id: note._id,
    startDate: dateFromDateOnly(firstDay),
    startDateString: firstDay,
    summary: body ? { opening, body, closing } : { opening: '', body: '', closing: '' },
    highlights: [...note.aiHighlights],
    mood: note.aiMood ?? '',
    status: note.aiStatus ?? 0,
    hasRead: note.aiHasRead ?? false,
    ...(stats && { stats }),
  };
}
