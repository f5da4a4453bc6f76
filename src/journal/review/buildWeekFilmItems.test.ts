/*
 * Checks which records of one week end up in the film list and how a stored note becomes a review
 * item. The first test writes a series, tasks, diaries and journals in one `runWrite`, each placed
 * just inside or just outside a boundary, then compares the whole list that `buildWeekFilmItems`
 * returns. The second needs no stored records: it hands hand-made notes straight to `toReviewItem`
 * and looks at the fields that come out.
 */
import { expect, test } from 'vitest';
import { RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { createDiaryDoc, createNoteDoc } from '#core/records/journalDocs.ts';
import type { Note } from '#core/schema/Note.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import { addDeleteDateToRecurringTaskDateRecord } from '#tasks/recurring/dateRecords.ts';
import { runWrite } from '#tasks/runWrite.ts';
import { setUpTasks } from '#tasks/testing/setUpTasks.ts';
import { addSeries, addTask } from '#tasks/testing/taskFixtures.ts';
import { buildWeekFilmItems } from './buildWeekFilmItems.ts';
import { toReviewItem } from './ReviewItem.ts';

const engine = setUpTasks('2025-03-03 08:00');
const MONDAY = '2025-03-03';

test('a week: its tasks, the days of its series that are still there, its diaries and its journal', () => {
  const { rule } = addSeries(MONDAY, { repeat: RepeatType.Daily }, { title: '喝水' });
  runWrite(() => {
    // Months count from zero, so this is 9 March, the Sunday. The daily series covers 3 to 9
    // March, and without this day six of its seven remain.
    addDeleteDateToRecurringTaskDateRecord(rule, new Date(2025, 2, 9));
    // The last minute of the week still belongs to it, and the empty title has to come back as the
    // fallback title. The next task, one day later, must be missing.
    addTask('2025-03-09 23:59', { title: '', status: 3 });
    addTask('2025-03-10', { title: '下一周' });
    const common = { _id: newObjectId(), createdBy: engine.user };
    const entry = { ...common, date: new Date(), dateString: '2025-03-09' };
    createDiaryDoc({ ...entry, content: '晴'.repeat(50) });
    // Its text was deleted.
    createDiaryDoc({ ...entry, _id: newObjectId(), content: '' });
    // A journal may start shortly before its week: 1 March counts for Monday 3 March, 28 February
    // does not. The third one lies in the window but has no text, so it gives no item.
    for (const [startDateString, content] of [
      ['2025-03-01', '周末开始的一周'],
      ['2025-02-28', '上一周'],
      [MONDAY, ''],
    ] as const) {
      const journal = { title: '', rating: 5, startDate: new Date(), startDateString, content };
      createNoteDoc({ ...common, _id: newObjectId(), ...journal });
    }
  });
  const items = buildWeekFilmItems(engine.realm, engine.user, MONDAY);
  const drinks = items.filter(({ title }) => title === '喝水');
  expect(drinks).toHaveLength(6);
  expect(drinks.at(-1)).toMatchObject({ recurringTaskId: rule._id, completed: false });
  // `toEqual` also fixes the order: tasks, then diaries, then notes.
  expect(items.filter((item) => !drinks.includes(item))).toEqual([
    expect.objectContaining({ type: 'task', title: '未命名任务', completed: false, status: 3 }),
    { type: 'diary', title: '晴'.repeat(40) },
    { type: 'note', title: '周末开始的一周' },
  ]);
});

const noteWith = (aiStats: object) =>
  ({
    _id: newObjectId(),
    // Midnight in a zone further east.
    startDate: new Date(2025, 2, 2, 11),
    startDateString: MONDAY,
    aiSummary: { opening: '没有正文' },
    aiHighlights: [],
    aiStats,
  }) as unknown as Note;

test('a review names its week wherever it is read, and only the numbers that it has', () => {
  expect(toReviewItem(noteWith({ taskTotal: 3 }))).toMatchObject({
    startDate: new Date(2025, 2, 3),
    summary: { opening: '', body: '', closing: '' },
    stats: { taskTotal: 3, taskCompleted: 0, diaryCount: 0 },
  });
  expect(toReviewItem(noteWith({}))).not.toHaveProperty('stats');
});
