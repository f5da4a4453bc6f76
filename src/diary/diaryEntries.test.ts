/*
 * Pins down which entry every device picks when one day has several, and which day an entry
 * belongs to. Each test writes diary records into a fresh test database and looks the day up
 * through `diariesOf` and `findDayEntry`, so the query and the choice are checked together. The
 * entry expected to win always has id 1.
 */
import { beforeEach, expect, test } from 'vitest';
import { createDiaryDoc } from '#core/records/journalDocs.ts';
import { openTestRealm, type TestRealm } from '#core/testing/openTestRealm.ts';
import { dayOf, diariesOf, findDayEntry } from './diaryEntries.ts';

const DAY = '2026-03-10';
let opened: TestRealm;

beforeEach(async () => {
  opened = await openTestRealm();
});

interface Entry {
  id: string;
  content?: string;
  createdAt?: string;
  date?: string;
}

function write({ id, content = '', createdAt = '2026-03-10T01:00:00Z', date = '2026-03-10' }: Entry): void {
  // Padded to equal length, so that comparing ids as text gives the order of the numbers: 1
  // becomes 23 zeros and a 1. `found` strips the zeros again.
  const _id = id.padStart(24, '0');
  opened.realm.write(() =>
    createDiaryDoc({
      _id,
      content,
      date: new Date(date),
      dateString: DAY,
      images: [],
      createdAt: new Date(createdAt),
    }),
  );
}

const found = () => findDayEntry(diariesOf(opened.realm, opened.user), DAY)?._id.replace(/^0+/, '');

// The winner is written last in each case, so taking whichever entry was written first would fail.
test.each<{ why: string; entries: Entry[] }>([
  {
    why: 'an empty one hides no written one',
    entries: [
      { id: '2', createdAt: '2026-03-09T00:00:00Z' },
      { id: '1', content: '雨' },
    ],
  },
  {
    why: 'of two written ones the older',
    entries: [
      { id: '2', content: '雨' },
      { id: '1', content: '晴', createdAt: '2026-03-10T00:59:59Z' },
    ],
  },
  {
    why: 'written in the same moment',
    entries: [
      { id: '2', content: '雨' },
      { id: '1', content: '晴' },
    ],
  },
])('all devices find the same entry of a day: $why', ({ entries }) => {
  for (const entry of entries) write(entry);
  expect(found()).toBe('1');
});

test('an entry keeps its day when its midnight is in the day before, as for whoever has travelled west', () => {
  // The instant is noon UTC on the 9th while `dateString` says the 10th: the text has to win.
  write({ id: '1', content: '雨', date: '2026-03-09T12:00:00Z' });
  expect(found()).toBe('1');
  expect([...diariesOf(opened.realm, opened.user)].map(dayOf)).toEqual([DAY]);
});
