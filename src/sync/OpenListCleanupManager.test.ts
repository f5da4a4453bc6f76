/*
 * Builds lists with contents in a test database and checks what the two ways of cleaning up leave
 * behind. `OpenListCleanupManager` removes whole lists as `openListIds` changes, while
 * `settleStrays` is called directly and deals with single records. Most tests compare the record
 * numbers from `counts` before or after the cleanup.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import { RecurringTaskDateRecord } from '#core/schema/RecurringTaskDateRecord.ts';
import { SyncStatus } from '#core/schema/bookkeeping.ts';
import { SyncState } from '#core/schema/SyncState.ts';
import { Task } from '#core/schema/Task.ts';
import { TaskCategory } from '#core/schema/TaskCategory.ts';
import { User } from '#core/schema/User.ts';
import { UserData } from '#core/schema/UserData.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import { OpenListCleanupManager, settleStrays } from './OpenListCleanupManager.ts';
import { updateSyncStateOpenList } from './download/syncStates.ts';
import { recordsOf } from './records/SyncedRecord.ts';
import { openTestRun, type TestRun } from './testing/openTestRun.ts';

let run: TestRun;
let userData: UserData;

beforeEach(async () => {
  vi.spyOn(console, 'log').mockImplementation(() => {});
  run = await openTestRun();
  userData = run.database.write(() => run.database.create(UserData, { _id: newObjectId() }));
});

const newUser = (name: string) =>
  run.database.write(() => run.database.create(User, { _id: newObjectId(), name, isFormal: true }));

const CONTENTS = [Task, RecurringTask, RecurringTaskDateRecord];

/** A list with a sub-list, a series and its marked day. */
function createList(title: string, createdBy: User | null): TaskCategory {
  const list = run.create(TaskCategory, { title, createdBy });
  run.create(TaskCategory, { title: `${title}/sub`, type: 1, mainListId: list._id, createdBy });
  const task = run.create(Task, { title, repeat: 0, level: 0, categoryId: list._id });
  const rule = run.create(RecurringTask, { task, repeat: 1, startDate: new Date() });
  // Shared by both date records, which differ in whether their task can be found; together they
  // cover both halves of `THROUGH_TASK`.
  const mark = { recurringTaskId: rule._id, date: new Date(), type: 'derive' };
  run.create(RecurringTaskDateRecord, { ...mark, task });
  // Its task has not arrived.
  run.create(RecurringTaskDateRecord, { ...mark, task: newObjectId(), categoryId: list._id });
  // Without the SYNCED mark `mayGo` would hold the contents back. The lists themselves need none,
  // as they are removed whatever their status.
  run.database.write(() => {
    updateSyncStateOpenList(run.database, list._id, {});
    for (const { modelName } of CONTENTS) {
      for (const record of recordsOf(run.database, modelName))
        record.syncInfo = { status: SyncStatus.SYNCED };
    }
  });
  return list;
}

const positionsOf = (query: string) => run.database.objects(SyncState).filtered(query).length;
/**
 * In this order: lists with their sub-lists, tasks, rules, date records, and the download
 * positions that belong to a list.
 */
const counts = () => [
  ...[TaskCategory, Task, RecurringTask, RecurringTaskDateRecord].map(
    (model) => run.database.objects(model).length,
  ),
  positionsOf('listId != nil'),
];

test('lists of others go, with everything in them, when the account no longer belongs to them', async () => {
  const other = newUser('other');
  createList('own', run.user);
  createList('not uploaded yet', null);
  const lists = [createList('joined', other), createList('left', other)];
  run.database.write(() => (userData.openListIds = lists.map(({ _id }) => _id)));

  OpenListCleanupManager.getInstance().reinitialize(run.database);
  await Promise.resolve();
  // Four lists, each with one sub-list, one task, one rule, two date records and one position: 8,
  // 4, 4, 8, 4. Nothing has gone, as two lists are open, one is the user's own and one has no
  // owner.
  expect(counts()).toEqual([8, 4, 4, 8, 4]);

  // No second `reinitialize`: the subscription has to notice the change by itself.
  run.database.write(() => (userData.openListIds = [lists[0]!._id]));
  await Promise.resolve();
  const titles = run.database.objects(TaskCategory).items.map(({ title }) => title);
  // Leaves out the sub-lists, whose titles contain a slash.
  expect(titles.filter((title) => !title.includes('/'))).toEqual(['own', 'not uploaded yet', 'joined']);
  expect(counts()).toEqual([6, 3, 3, 6, 3]);
});

test('what was written in a lost list stays until the server has seen it', async () => {
  const list = createList('left', newUser('other'));
  // Created after `createList` has marked its contents as sent, so this task is not SYNCED and is
  // the only record to stay.
  const written = run.create(Task, { title: 'offline', repeat: 0, level: 0, categoryId: list._id });
  OpenListCleanupManager.getInstance().reinitialize(run.database);
  await Promise.resolve();
  expect(counts()).toEqual([0, 1, 0, 0, 0]);
  expect(written.isValid()).toBe(true);
});

test('a series of which the server has put only the rule elsewhere stays whole', async () => {
  const list = createList('left', newUser('other'));
  const [rule] = run.database.objects(RecurringTask).items;
  // Only the task is unsent, the rule is still SYNCED. `mayGo` looks at the rule's task as well
  // and so keeps both, though the list itself goes.
  run.database.write(() => (rule!.task!.syncInfo = { status: SyncStatus.PENDING }));
  OpenListCleanupManager.getInstance().reinitialize(run.database);
  await Promise.resolve();
  expect(list.isValid()).toBe(false);
  expect([rule, rule!.task].map((record) => record?.isValid())).toEqual([true, true]);
});

test('a list that was lost before its own record arrived leaves nothing behind', async () => {
  const list = createList('left', newUser('other'));
  // The sub-list's `mainListId` and the position still name the list, which is how `knownLists`
  // finds it. With no record there is no owner to check, so it does not count as the user's own.
  run.database.write(() => run.database.delete(list));
  OpenListCleanupManager.getInstance().reinitialize(run.database);
  await Promise.resolve();
  expect(counts()).toEqual([0, 0, 0, 0, 0]);
});

test('what lies in a list of which the device never saw the end goes up again, or goes', () => {
  const inList = (categoryId: string, createdBy: User) =>
    run.create(Task, { title: '', repeat: 0, level: 0, categoryId, createdBy });
  const other = newUser('other');
  const list = createList('joined', other);
  run.database.write(() => (userData.openListIds = [list._id]));
  // One task lies in an open list and one in a list of the user's own; neither is a stray,
  // although another user created both.
  const kept = [inList(list._id, other), inList(createList('own', run.user)._id, other)];
  // New ids stand for lists that neither `openListIds` nor the database knows.
  const [lost, written] = [inList(newObjectId(), other), inList(newObjectId(), run.user)];
  // Left out of the SYNCED marks below, so `settleStrays` passes it over although its list is
  // unknown too.
  const edited = inList(newObjectId(), other);
  run.database.write(() => {
    for (const task of [...kept, lost, written]) task.syncInfo = { status: SyncStatus.SYNCED };
  });
  settleStrays(run);
  // Of the two sent strays, the one that another user created ends with 99; the edited one is
  // untouched.
  expect([...kept, edited, lost].map(({ docStatus }) => docStatus)).toEqual([0, 0, 0, 99]);
  const waiting = [...kept, lost, written].filter(({ syncInfo }) => syncInfo.status === SyncStatus.PENDING);
  // The user's own stray is set back to PENDING, so that it is sent again.
  expect(waiting).toEqual([written]);
});
