/*
 * Seeds the screenshot data at chosen dates and reads back the stored rows. The helpers at the top
 * count the rows of six classes, list those not yet synced and give a day's task titles. The first
 * test runs over month ends, a leap day, a year's end and different first days of the week. The
 * other two guard the user's own rows and the rollback after a failure.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { dateFromDateOnly } from '#core/dates/day.ts';
import { applyLocale, MONDAY, type WeekStartDay } from '#core/dates/week.ts';
import { describeInZones } from '#core/dates/zones/describeInZones.ts';
import { createDiaryDoc } from '#core/records/journalDocs.ts';
import { Anniversary } from '#core/schema/Anniversary.ts';
import { SyncStatus } from '#core/schema/bookkeeping.ts';
import { Diary } from '#core/schema/Diary.ts';
import { Note } from '#core/schema/Note.ts';
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import { RecurringTaskDateRecord } from '#core/schema/RecurringTaskDateRecord.ts';
import { Task, TaskStatus } from '#core/schema/Task.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import { TaskService } from '#tasks/TaskService.ts';
import { setUpTasks } from '#tasks/testing/setUpTasks.ts';
import { addTask } from '#tasks/testing/taskFixtures.ts';
import { seedStoreScreenshots } from './seedStoreScreenshots.ts';

const engine = setUpTasks('2025-03-05 08:00');
// The first day of the week is shared state that a case changes, so it is put back for the tests
// that follow.
afterEach(() => applyLocale(MONDAY));

const seedNow = () => seedStoreScreenshots(engine.realm, engine.user);
const CLASSES = [Task, RecurringTask, RecurringTaskDateRecord, Diary, Note, Anniversary];
const countRows = () => CLASSES.map((model) => engine.realm.objects(model).length);
/**
 * The cast names two of the classes only to give the mixed rows one type; just `syncInfo` and
 * `_id` are read.
 */
const pendingRows = () =>
  CLASSES.flatMap((model) => engine.realm.objects(model).items as readonly (Task | Diary)[])
    .filter(({ syncInfo }) => syncInfo.status !== SyncStatus.SYNCED)
    .map(({ _id }) => _id);
/** The titles without the mark; "√" is done. */
const tasksOn = (day: string) =>
  engine.realm
    .objects(Task)
    .items.filter(({ status, dateOnly }) => dateOnly === day && status !== TaskStatus.RecurringSource)
    .map(({ title, status }) => (status === TaskStatus.Finished ? '√' : '') + title.slice(0, -1));

describeInZones(() => {
  test.each<[today: string, weekStart: WeekStartDay, tasks: Record<string, string[]>]>([
    [
      '2025-03-05',
      1,
      {
        '2025-02-28': ['√英语课'],
        '2025-03-01': ['√交房租', '√浇花'],
        '2025-03-03': ['√晨跑', '√周会'],
        '2025-03-05': ['√晨跑', '读书 30 分钟', '回消息', '取快递'],
        '2025-03-07': ['晨跑', '写周报'],
        '2025-03-16': ['晨跑'],
        '2025-04-01': ['交房租', '浇花', '晨跑'],
      },
    ],
    [
      '2024-02-29',
      1,
      {
        '2024-01-29': ['√洗床单'],
        '2024-02-24': [],
        '2024-02-29': ['√晨跑', '买水果', '回消息', '整理发票'],
        '2024-03-01': ['晨跑', '交房租', '写周报'],
      },
    ],
    ['2025-03-30', 0, { '2025-03-30': ['√晨跑', '回消息', '整理发票', '取快递'] }],
    ['2025-03-31', 6, { '2025-03-31': ['√晨跑', '周会', '整理发票', '取快递'] }],
    ['2025-12-31', 1, { '2025-12-01': ['√交房租', '√浇花'], '2026-01-01': ['晨跑', '交房租', '买水果'] }],
  ])('the month around %s', (today, weekStart, tasks) => {
    // The locale has to be set before seeding, because the plan asks for the week and the calendar
    // grid when it is made.
    applyLocale(weekStart);
    // Half an hour past midnight, the UTC date is still the day before in zones east of Greenwich
    // by more than that. A day taken from UTC would show up here.
    vi.setSystemTime(new Date(`${today} 00:30`));
    const result = seedNow();
    const counts = countRows();
    // The second run removes the first one's rows, so both the result and the row counts stay the
    // same instead of doubling.
    expect(seedNow()).toEqual(result);
    expect(countRows()).toEqual(counts);
    expect(pendingRows()).toEqual([]);
    // Only the days named in the case are compared. An empty list, as for 2024-02-24, states that
    // the day is free.
    expect(Object.fromEntries(Object.keys(tasks).map((day) => [day, tasksOn(day)]))).toEqual(tasks);
  });
});

test('rows of the user’s own stay, with the invisible mark too', () => {
  // Three near misses: the mark after words that are not the seed's, the seed's words without the
  // mark, and a seed title inside a longer one.
  const own = ['买牛奶\u200B', '晨跑', '今天\u200B晨跑\u200B'].map((title) =>
    addTask('2025-03-05', { title }),
  );
  const diary = engine.realm.write(() =>
    createDiaryDoc({
      _id: newObjectId(),
      content: '粘贴的一段\u200B',
      date: dateFromDateOnly('2025-03-05'),
      dateString: '2025-03-05',
    }),
  );
  seedNow();
  // The user's entry holds today, so only three of the four seeded diaries are written: 3 + 1 = 4.
  expect(engine.realm.objects(Diary)).toHaveLength(4);
  seedNow();
  // The user's rows are neither deleted by the second run nor marked as synced.
  expect(pendingRows()).toEqual([...own, diary].map(({ _id }) => _id));
});

test('a failure leaves nothing behind', () => {
  // By the time this is called the tasks have already been created, so the empty tables below
  // prove a rollback and not merely an early stop.
  const setStatus = vi.spyOn(TaskService, 'setStatusMany').mockImplementationOnce(() => {
    throw new Error('disk full');
  });
  expect(seedNow).toThrow('disk full');
  expect(countRows()).toEqual([0, 0, 0, 0, 0, 0]);
  setStatus.mockRestore();
});
