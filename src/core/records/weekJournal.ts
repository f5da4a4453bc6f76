// Which entry is the journal of a week. All devices and the server go by this rule, so that they mean the same one.
import { dateFromDateOnly, formatDateToYMD, knownDay, moveDays, toDate } from '#core/dates/day.ts';
import { MONDAY } from '#core/dates/week.ts';
import { NOTE_AI_STATUS } from '#core/schema/Note.ts';

/** What the rule reads of an entry: of a record, and of what the sync sends. */
export interface JournalEntry {
  readonly _id: string;
  readonly startDateString?: string | null;
  readonly content: string;
  readonly attachment: readonly string[];
  readonly aiStatus?: number | null;
  readonly aiSummary?: { readonly body?: string } | null;
  readonly createdAt: Date | string;
}

/** A user who changes the first day of the week keeps the journals of the weeks until then. */
const TOLERANCE_IN_DAYS = 2;

/** The first and the last day on which the journal of the week may begin, all as "YYYY-MM-DD". */
export function journalWindow(firstDay: string): [from: string, to: string] {
  const day = dateFromDateOnly(firstDay);
  return [
    formatDateToYMD(moveDays(day, -TOLERANCE_IN_DAYS)),
    formatDateToYMD(moveDays(day, TOLERANCE_IN_DAYS)),
  ];
}

/** What all devices call the week, whether theirs begin on Saturday, Sunday or Monday: each of these weeks has the same Monday. */
export function mondayOf(firstDay: string): string {
  const day = dateFromDateOnly(firstDay);
  return formatDateToYMD(moveDays(day, (MONDAY + 7 - day.getDay()) % 7));
}

/**
 * The journals of the week among a user's present entries, first the one that counts. There may be several: earlier versions made one on
 * each device without a network. An empty one never hides what the user has written, and of equal ones the oldest counts.
 */
export function findWeekJournals<Entry extends JournalEntry>(
  entries: Iterable<Entry>,
  firstDay: string,
): Entry[] {
  const [from, to] = journalWindow(firstDay);
  return [...entries]
    .filter(({ startDateString }) => startDateString && startDateString >= from && startDateString <= to)
    .toSorted(byPrecedence)
    .filter((entry, place) => place === 0 || isFilled(entry));
}

const byPrecedence = (a: JournalEntry, b: JournalEntry) =>
  Number(isFilled(b)) - Number(isFilled(a)) ||
  toDate(a.createdAt).getTime() - toDate(b.createdAt).getTime() ||
  (a._id < b._id ? -1 : 1);

const isFilled = (entry: JournalEntry) =>
  entry.content.trim() !== '' || entry.attachment.length > 0 || hasAiReview(entry);

type StartOfEntry = Pick<JournalEntry, 'startDateString'> & { readonly startDate: Date };

/** The first day of its week. The day text counts: further west, the instant beside it lies in the week before. */
export function firstDayOf(note: StartOfEntry): Date {
  const day = knownDay(note.startDateString);
  return day ? dateFromDateOnly(day) : note.startDate;
}

/** A day of its week, also for a user whose weeks begin on another day by now. */
export const dayWithin = (note: StartOfEntry): Date =>
  dateFromDateOnly(mondayOf(formatDateToYMD(firstDayOf(note))));

/** Whether there is a review to show. One that is still being written, or has failed, is none. */
export const hasAiReview = (note?: Pick<JournalEntry, 'aiStatus' | 'aiSummary'> | null): boolean =>
  note?.aiStatus === NOTE_AI_STATUS.READY && Boolean(note.aiSummary?.body);
