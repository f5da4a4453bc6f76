// Fills the account with a small, believable life for the store's screenshots: past days are done, and today has something in
// each quadrant. It stays on this device, and another run takes it away first.
import { dateFromDateOnly, endOfDay, formatDateToYMD, moveDays } from '#core/dates/day.ts';
import { RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { startOfWeekWithLocal } from '#core/dates/week.ts';
import { createDiaryDoc, createNoteDoc } from '#core/records/journalDocs.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { journalWindow } from '#core/records/weekJournal.ts';
import { Anniversary } from '#core/schema/Anniversary.ts';
import { Diary } from '#core/schema/Diary.ts';
import { Note, NOTE_AI_STATUS } from '#core/schema/Note.ts';
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import { RecurringTaskDateRecord } from '#core/schema/RecurringTaskDateRecord.ts';
import { Task, TaskStatus } from '#core/schema/Task.ts';
import type { User } from '#core/schema/User.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import { STORE_SEED_IMAGES } from '#devtools/devtoolsSettings.ts';
import { createAnniversaryDoc } from '#diary/anniversaries/anniversaryDocs.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import type { AnyModel } from '#platform/objectdb/schema.ts';
import { SyncStatusUtils } from '#sync/records/SyncStatusUtils.ts';
import { runWrite } from '#tasks/runWrite.ts';
import type { TaskRef } from '#tasks/TaskRef.ts';
import { TaskService } from '#tasks/TaskService.ts';
import { STORE_ANNIVERSARIES, STORE_DIARIES, STORE_JOURNAL, STORE_REVIEW } from './storeEntries.ts';
import { isDone, planStoreTasks, STORE_TASK_TITLES, type StoreTask } from './storeTasks.ts';

/** A zero-width space. Pasted text may end with one too: a row is seeded only when its words are the seed's own. */
const STORE_SEED_MARK = '\u200B';
/**
 * Goes on the titles of tasks and anniversaries and on the content of diaries and the journal, the
 * same fields that `findSeed` reads.
 */
const mark = (text: string): string => text + STORE_SEED_MARK;
/**
 * Whole texts are compared, mark included. If a text in the lists is changed, rows seeded with the
 * old words are no longer recognised and stay, so take those away first. `undefined` is in the
 * type so that a record without a task can be looked up, and it never matches.
 */
const SEED_TEXTS: ReadonlySet<string | undefined> = new Set(
  [
    ...STORE_TASK_TITLES,
    ...STORE_DIARIES.map(({ content }) => content),
    STORE_JOURNAL.content,
    ...STORE_ANNIVERSARIES.map(({ title }) => title),
  ].map(mark),
);

/** All or nothing: what a failure left behind would go up to the account's other devices. */
export function seedStoreScreenshots(database: Database, user: User) {
  // One reading of the clock serves all the steps, so a run across midnight cannot mix two days.
  const now = new Date();
  return runWrite(() => {
    // Has to come before the rest. Otherwise the tasks would double, and the diaries and journal
    // of the last run would hold their days as if they were the user's own.
    database.delete(findSeed(database, user));
    const tasks = seedTasks(now);
    seedDiaries(database, user, now);
    seedJournal(database, user, now);
    for (const { title, repeat, ...day } of STORE_ANNIVERSARIES) {
      // A fixed date is taken as it stands, the others move with the day of the run: nine days
      // from 2025-03-05 is 2025-03-14.
      const date = 'on' in day ? dateFromDateOnly(day.on) : moveDays(now, day.inDays);
      createAnniversaryDoc({ _id: newObjectId(), title: mark(title), date, isLunar: false, repeat });
    }
    // Searched again, because these rows are new since the deletion. That also reaches the rules
    // and date records, which are not created by name here. It comes last so that no later step of
    // the seeding changes a row after it was marked as synced.
    for (const record of findSeed(database, user)) record.syncInfo = SyncStatusUtils.createSuccessStatus();
    return { tasks, diaries: STORE_DIARIES.length, anniversaries: STORE_ANNIVERSARIES.length };
  }, database);
}

/** Deleted rows too. */
function findSeed(database: Database, user: User) {
  // Asks `database.objects` and not `activeObjects`, which is how rows flagged as deleted are
  // included. The filter on the creator keeps other accounts' rows out of both the deletion and
  // the marking.
  const own = <M extends AnyModel>(model: M) =>
    database.objects(model).filtered('createdBy == $0', user).items;
  // Rules and date records have no title of their own and are known by that of their task. The
  // whole list is therefore gathered before anything is deleted: once the task is gone, they could
  // not be recognised.
  return [
    ...own(RecurringTaskDateRecord).filter(({ task }) => SEED_TEXTS.has(task?.title)),
    ...own(RecurringTask).filter(({ task }) => SEED_TEXTS.has(task?.title)),
    ...own(Task).filter(({ title }) => SEED_TEXTS.has(title)),
    ...own(Diary).filter(({ content }) => SEED_TEXTS.has(content)),
    ...own(Note).filter(({ content }) => SEED_TEXTS.has(content)),
    ...own(Anniversary).filter(({ title }) => SEED_TEXTS.has(title)),
  ];
}

/** Gives their number; each day of a series counts as one. */
function seedTasks(now: Date): number {
  const today = formatDateToYMD(now);
  const { series, single } = planStoreTasks(now);
  // Goes up by a second with each task created, so no two share a value even when they are made
  // within the same millisecond. The order is that of the plan, series first.
  let sortCreatedAt = now.getTime();
  const create = (task: StoreTask, day: string, repeat: RepeatType): Task =>
    createOne(task, endOfDay(dateFromDateOnly(day)), repeat, (sortCreatedAt += 1000));

  const done: TaskRef[] = [];
  const open: TaskRef[] = [];
  for (const { days, repeat, ...task } of series) {
    const { recurringTaskId } = create(task, days[0]!, repeat);
    // The days below are addressed by the id of the series, so without one there is nothing to set
    // their status on.
    if (!recurringTaskId) throw new Error(`${task.title}没有写成周期任务`);
    // On Wednesday 2025-03-05, with weeks from Monday, the run's days begin on 03-03: 03, 04 and
    // 05 are done, and 06 onwards are open. The Monday meeting is done on 03-03 and open on 03-10.
    for (const date of days) (isDone(task, date, today) ? done : open).push({ recurringTaskId, date });
  }
  for (const { day, ...task } of single) {
    const { _id: id } = create(task, day, RepeatType.None);
    (isDone(task, day, today) ? done : open).push({ id });
  }
  // All at once: nothing sounds or shakes, and no days of a series stay virtual.
  setStatus(done, TaskStatus.Finished);
  setStatus(open, TaskStatus.Normal);
  // The run, the meeting and the rent thus add one for each of their days, not one for each
  // series.
  return done.length + open.length;
}

function createOne({ title, level }: StoreTask, time: Date, repeat: RepeatType, sortCreatedAt: number): Task {
  const result = TaskService.create({
    task: {
      _id: newObjectId(),
      title: mark(title),
      status: TaskStatus.Normal,
      detail: '',
      level,
      time,
      isWhole: true,
      repeat,
      sortCreatedAt,
      sortTime: time.getTime(),
      updatedBy: currentOwner().user,
    },
  });
  // The service reports a failure in its result instead of throwing it. Throwing here is what
  // makes the surrounding write roll back.
  if (!result.ok) throw new Error(result.message);
  return result.data;
}

function setStatus(refs: readonly TaskRef[], status: TaskStatus): void {
  const result = TaskService.setStatusMany(refs, status);
  if (!result.ok) throw new Error(result.message);
  // An ok result may still cover fewer tasks than were asked for. A partly written month counts as
  // a failure too.
  if (result.data.length < refs.length) throw new Error('有任务没有写入');
}

/** A day with an entry of the user's own keeps it. */
function seedDiaries(database: Database, user: User, now: Date): void {
  // Deleted entries do not hold a day, and neither do those of another account.
  const own = activeObjects(database, Diary).filtered('createdBy == $0', user);
  for (const { daysBack, title, content, image } of STORE_DIARIES) {
    const date = moveDays(now, -daysBack);
    const dateString = formatDateToYMD(date);
    // Compared by the day's text, so the time of the entry plays no part. On 2025-03-05 the entry
    // from 12 days back asks for "2025-02-21".
    if (own.filtered('dateString == $0', dateString).length > 0) continue;
    const images = [STORE_SEED_IMAGES[image]!];
    createDiaryDoc({ _id: newObjectId(), title, content: mark(content), date, dateString, images });
  }
}

/** So does this week's journal. */
function seedJournal(database: Database, user: User, now: Date): void {
  // Follows the locale's first day of the week, so the same date can belong to a journal with a
  // different start.
  const startDate = startOfWeekWithLocal(now);
  const startDateString = formatDateToYMD(startDate);
  // Text in the form YYYY-MM-DD sorts like the dates themselves, so a range over strings works.
  // `journalWindow` supplies both bounds, `$1` and `$2`.
  const own = activeObjects(database, Note).filtered(
    'createdBy == $0 AND startDateString >= $1 AND startDateString <= $2',
    user,
    ...journalWindow(startDateString),
  );
  if (own.length > 0) return;
  const { title, content, rating, images } = STORE_JOURNAL;
  // The review is stored as finished and read. Its figures, such as 16 tasks with 11 completed,
  // are fixed sample values and are not counted from the tasks seeded above.
  createNoteDoc({
    _id: newObjectId(),
    title,
    content: mark(content),
    rating,
    attachment: images.map((image) => STORE_SEED_IMAGES[image]!),
    startDate,
    startDateString,
    ...STORE_REVIEW,
    aiStatus: NOTE_AI_STATUS.READY,
    aiHasRead: true,
    aiGenerateCount: 1,
    aiGeneratedAt: now,
    aiHasPreviousVersion: false,
  });
}
