import { expect, onTestFinished, test } from 'vitest';
import { formatDateToYMD } from '#core/dates/day.ts';
import { applyLocale, MONDAY, startOfWeekWithLocal, WEEK_STARTS } from '#core/dates/week.ts';
import { NOTE_AI_STATUS } from '#core/schema/Note.ts';
import {
  dayWithin,
  findWeekJournals,
  firstDayOf,
  hasAiReview,
  type JournalEntry,
  mondayOf,
} from './weekJournal.ts';

const entry = (_id: string, startDateString: string | null, rest: Partial<JournalEntry> = {}) => ({
  _id,
  startDateString,
  content: '',
  attachment: [],
  createdAt: '2025-03-03T08:00:00.000Z',
  ...rest,
});

const idsOf = (entries: JournalEntry[]) => entries.map(({ _id }) => _id);

const review = { aiStatus: NOTE_AI_STATUS.READY, aiSummary: { body: '忙而不乱的一周。' } };
const later = { createdAt: new Date('2025-03-05T08:00:00.000Z') };

test.each<{ case: string; firstDay?: string; entries: JournalEntry[]; found: string[] }>([
  {
    case: 'begins at most two days before or after',
    entries: [entry('a', '2025-02-28'), entry('b', '2025-03-06'), entry('c', null)],
    found: [],
  },
  { case: 'began on Saturday, for a Monday', entries: [entry('a', '2025-03-01')], found: ['a'] },
  { case: 'over the new year', firstDay: '2025-01-01', entries: [entry('a', '2024-12-30')], found: ['a'] },
  {
    case: 'with text before an older empty one',
    entries: [entry('a', '2025-03-03'), entry('b', '2025-03-03', { ...later, content: '下雨' })],
    found: ['b'],
  },
  {
    case: 'with a picture before one of blanks',
    entries: [
      entry('a', '2025-03-03', { content: ' \n' }),
      entry('b', '2025-03-03', { ...later, attachment: ['x'] }),
    ],
    found: ['b'],
  },
  {
    case: 'with a review before an empty one',
    entries: [entry('a', '2025-03-03'), entry('b', '2025-03-03', { ...later, ...review })],
    found: ['b'],
  },
  {
    case: 'the oldest, then by id',
    entries: [entry('c', '2025-03-03', later), entry('b', '2025-03-03'), entry('a', '2025-03-04')],
    found: ['a'],
  },
  {
    case: 'each that says something',
    entries: [
      entry('a', '2025-03-03', { ...later, content: '晴' }),
      entry('b', '2025-03-02', { content: '下雨' }),
      entry('c', '2025-03-03'),
    ],
    found: ['b', 'a'],
  },
])('the journal of a week: $case', ({ firstDay = '2025-03-03', entries, found }) => {
  expect(idsOf(findWeekJournals(entries, firstDay))).toEqual(found);
  expect(idsOf(findWeekJournals(entries.toReversed(), firstDay))).toEqual(found);
});

test('a week is the same one for devices whose weeks begin on Saturday, Sunday or Monday', () => {
  const days = ['2024-12-28', '2024-12-29', '2024-12-30', '2025-01-04'];
  expect(days.map(mondayOf)).toEqual(['2024-12-30', '2024-12-30', '2024-12-30', '2025-01-06']);
});

test('a review counts once it is there and says something', () => {
  expect(hasAiReview(review)).toBe(true);
  expect(hasAiReview({ ...review, aiSummary: { body: '' } })).toBe(false);
  expect(hasAiReview({ ...review, aiStatus: NOTE_AI_STATUS.GENERATING })).toBe(false);
  expect(hasAiReview(null)).toBe(false);
});

test('the day text says which week it is, wherever the journal was made', () => {
  const startDate = new Date(2025, 2, 2, 8);
  expect(firstDayOf({ startDateString: '2025-03-03', startDate })).toEqual(new Date(2025, 2, 3));
  expect(firstDayOf({ startDateString: null, startDate })).toEqual(startDate);
});

test('an entry leads to its own week, on whichever day weeks began then and begin now', () => {
  onTestFinished(() => applyLocale(MONDAY));
  for (const then of WEEK_STARTS)
    for (const now of WEEK_STARTS) {
      applyLocale(now);
      const startDate = startOfWeekWithLocal(new Date(2025, 2, 5), then);
      const note = { ...entry('a', formatDateToYMD(startDate)), startDate };
      const week = startOfWeekWithLocal(dayWithin(note));
      expect(findWeekJournals([note], formatDateToYMD(week)), `${then} ${now}`).toEqual([note]);
    }
});
