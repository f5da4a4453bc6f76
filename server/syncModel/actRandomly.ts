// One thing that a user does next, or that happens to their phone.
import {
  activeObjects,
  createModel,
  deleteModel,
  hardDeleteModel,
  updateModel,
} from '#core/records/recordLayer.ts';
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import { Tag } from '#core/schema/Tag.ts';
import { Task } from '#core/schema/Task.ts';
import { SUB_LIST, TaskCategory } from '#core/schema/TaskCategory.ts';
import { UserData } from '#core/schema/UserData.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import type { ObjectId } from '#platform/objectdb/schema.ts';
import { createNextTask } from '#tasks/recurring/recurringEngine.ts';
import { mergeReminderConfig, ReminderType } from '#tasks/reminders/reminderRules.ts';
import type { Chance } from './Chance.ts';
import type { History } from './History.ts';
import type { ModelAccount, ModelDevice } from './ModelDevice.ts';

/** What users ask of the server beside the sync; a refusal gives nothing. */
type Ask = (account: ModelAccount, path: string, question: object) => Promise<Record<string, unknown>>;

export interface Surroundings {
  chance: Chance;
  accounts: readonly ModelAccount[];
  ask: Ask;
  /** A text that no other version has. */
  newMark: () => string;
  afterEdit: (record: { updatedAt: Date | null }) => void;
  /** Told of what is added to a description, and deleted from it. */
  history: Pick<History, 'words'>;
}

interface Scene extends Surroundings {
  device: ModelDevice;
  database: Database;
  account: ModelAccount;
  userId: ObjectId;
}

const DAY = 86_400_000;
const MASTER = 9;

const tasks = ({ database }: Scene) => activeObjects(database, Task).items;
const ownTags = ({ database, userId }: Scene) =>
  activeObjects(database, Tag).filtered('createdBy == $0', userId).items;

/** The lists that the account belongs to as far as the device knows. */
function lists({ database }: Scene): readonly TaskCategory[] {
  const openListIds = database.objects(UserData).items[0]?.openListIds ?? [];
  return activeObjects(database, TaskCategory).items.filter(({ _id }) => openListIds.includes(_id));
}

/** Where a task may lie: in no list, in a list, or in one of its sub-lists. */
function pickPlace(scene: Scene, probability: number): Pick<Task, 'categoryId' | 'subCategoryId'> {
  const { chance, database } = scene;
  const list = chance.happens(probability) ? chance.pick(lists(scene)) : undefined;
  if (!list) return { categoryId: null, subCategoryId: null };
  const subLists = activeObjects(database, TaskCategory).filtered('mainListId == $0', list._id).items;
  return { categoryId: list._id, subCategoryId: chance.pick(subLists)?._id ?? null };
}

function createTask(scene: Scene, more: Partial<Task> = {}): Task {
  const { chance, database, userId, newMark } = scene;
  const time = new Date(Date.now() + chance.below(20 * DAY));
  const _id = chance.objectId();
  const data = {
    _id,
    title: newMark(),
    detail: newWord(scene, _id),
    repeat: 0,
    level: 0,
    // Tasks of older versions have no zone: the migrations after a sync give them one.
    timezone: chance.happens(0.9) ? 'Asia/Shanghai' : null,
    time,
    reminderConfig: chance.happens(0.3)
      ? mergeReminderConfig(time, { type: ReminderType.MinutesBefore })
      : {},
    tag: chance.happens(0.7) ? (chance.pick(ownTags(scene)) ?? null) : null,
    ...pickPlace(scene, 0.6),
    createdBy: userId,
    ...more,
  };
  return createModel(Task, data, { realm: database, user: null });
}

/** A template and its rule. */
function createSeries(scene: Scene): void {
  const { chance, database, userId, newMark } = scene;
  const ruleId = chance.objectId();
  const reminderConfig = { type: ReminderType.MinutesBefore };
  const task = createTask(scene, { status: MASTER, recurringTaskId: ruleId, reminderConfig });
  const { categoryId } = task;
  const rule = { _id: ruleId, task, categoryId, repeat: 1, startDate: new Date(), version: 2 };
  const data = { ...rule, originalTaskId: newMark(), createdBy: userId };
  createModel(RecurringTask, data, { realm: database, user: null });
}

/** Stores the next occurrences of a series as this device knows it. */
function unfold({ chance, database }: Scene): void {
  const rule = chance.pick(activeObjects(database, RecurringTask).items);
  if (rule?.task) createNextTask(database, rule.task, new Date());
}

function createTag({ chance, database, userId, newMark }: Scene): void {
  const data = { _id: chance.objectId(), title: newMark(), color: '#123456', createdBy: userId };
  createModel(Tag, data, { realm: database, user: null });
}

function changeOne(scene: Scene, change: (task: Task) => void): void {
  const task = scene.chance.pick(tasks(scene));
  if (task) change(task);
  else createTask(scene);
}

/** One letter, so that no word is part of another. */
function newWord({ history }: Scene, taskId: string): string {
  const word = String.fromCodePoint(0x4e00 + history.words.size);
  history.words.set(word, { taskId, isDeleted: false });
  return word;
}

/** A text that everybody adds to, or deletes from. */
const editDetail = (scene: Scene) =>
  changeOne(scene, (task) => {
    const { chance, history } = scene;
    const words = task.detail?.split(/[、\n]/u).filter(Boolean) ?? [];
    const place = chance.below(words.length + 1);
    if (words[place] && chance.happens(0.3)) {
      for (const word of words.splice(place, 1)) history.words.get(word)!.isDeleted = true;
    } else {
      words.splice(chance.happens(0.5) ? words.length : place, 0, newWord(scene, task._id));
    }
    updateModel(task, { detail: words.join('、') });
    scene.afterEdit(task);
  });

/** Every change leaves a text of its own. */
const edit = (scene: Scene, change?: (task: Task) => void) =>
  changeOne(scene, (task) => {
    change?.(task);
    updateModel(task, { title: scene.newMark() });
    scene.afterEdit(task);
  });

const deleteForGood = (scene: Scene) =>
  edit(scene, (task) => {
    hardDeleteModel(task);
  });

function editTag(scene: Scene): void {
  const tag = scene.chance.pick(ownTags(scene));
  if (tag) updateModel(tag, { title: scene.newMark() });
}

/** Only its owner may take a task out of all lists. */
const move = (scene: Scene) =>
  changeOne(scene, (task) => {
    const place = pickPlace(scene, 0.7);
    const isOwn = scene.database.linkId(task, 'createdBy') === scene.userId;
    if (task.status !== MASTER && (place.categoryId || isOwn))
      updateModel(task, { title: scene.newMark(), ...place });
  });

const inTransaction = (change: (scene: Scene) => void) => (scene: Scene) =>
  scene.database.write(() => change(scene));

async function createList({ account, ask, newMark }: Scene): Promise<void> {
  await ask(account, 'v3/activity/openList/create', { title: newMark() });
}

function createSubList(scene: Scene): void {
  const { chance, database, userId, newMark } = scene;
  const mainListId = chance.pick(lists(scene))?._id;
  if (!mainListId) return;
  const data = { _id: chance.objectId(), title: newMark(), type: SUB_LIST, mainListId, createdBy: userId };
  createModel(TaskCategory, data, { realm: database, user: null });
}

function renameList(scene: Scene): void {
  const list = scene.chance.pick(lists(scene));
  if (list) updateModel(list, { title: scene.newMark() });
}

/** Or a sub-list. */
async function deleteList({ chance, database, account, userId, ask }: Scene): Promise<void> {
  const own = database.objects(TaskCategory).filtered('createdBy == $0', userId).items;
  const listId = chance.pick(own)?._id;
  if (listId) await ask(account, 'v3/activity/openList/delete', { listId });
}

/** Somebody joins one of the user's own lists, or leaves it. */
async function changeMembers({ chance, database, account, userId, accounts, ask }: Scene): Promise<void> {
  const own = database.objects(TaskCategory).filtered('createdBy == $0 AND type == nil', userId).items;
  const listId = chance.pick(own)?._id;
  const other = chance.pick(accounts.filter((each) => each !== account));
  if (!listId) return;
  if (chance.happens(0.6)) await letIn(ask, account, listId, other);
  else if (chance.happens(0.5)) await ask(other, 'v3/activity/openList/quit', { listId });
  else await ask(account, 'v3/activity/openList/removeUser', { listId, removeUserId: other.userId });
}

export async function letIn(
  ask: Ask,
  owner: ModelAccount,
  listId: string,
  guest: ModelAccount,
): Promise<void> {
  const { url } = await ask(owner, 'v3/activity/openList/getLink', { listId });
  const inviteId = new URL((url ?? '') as string, 'http://localhost').searchParams.get('inviteId') ?? '';
  await ask(guest, 'v3/activity/openList/join', { inviteId });
  await ask(owner, 'v3/activity/openList/accept', { listId, userId: guest.userId });
}

const HAPPENINGS: readonly (readonly [weight: number, happen: (scene: Scene) => unknown])[] = [
  [2, createList],
  [3, inTransaction(createSubList)],
  [1, inTransaction(renameList)],
  [2, deleteList],
  [5, inTransaction(createTag)],
  [3, inTransaction(editTag)],
  [12, inTransaction(createTask)],
  [3, inTransaction(createSeries)],
  [6, inTransaction(unfold)],
  [12, inTransaction((scene) => edit(scene))],
  [8, inTransaction(editDetail)],
  [5, inTransaction((scene) => edit(scene, deleteModel))],
  [1, inTransaction(deleteForGood)],
  [10, inTransaction(move)],
  [8, changeMembers],
  [5, ({ device, accounts, chance }) => device.signIn(chance.pick(accounts))],
  [3, ({ device, account }) => (device.kill(), device.signIn(account))],
  // Most are online most of the time.
  [6, ({ device, chance }) => (device.isOffline = chance.happens(0.3))],
  [1, ({ device, chance }) => (device.skew = chance.pick([0, -300_000, DAY]))],
  // Nobody waits for a sync.
  [25, ({ device }) => void device.sync()],
  [8, ({ device }) => void device.run((manager) => manager.syncUploadWithRefreshInfo())],
  [3, ({ device }) => void device.run((manager) => manager.syncInitData())],
];
const ALL = HAPPENINGS.reduce((sum, [weight]) => sum + weight, 0);

export async function actRandomly(device: ModelDevice, surroundings: Surroundings): Promise<void> {
  if (!device.process) return;
  const { account, database } = device.process;
  let place = surroundings.chance.below(ALL);
  const [, happen] = HAPPENINGS.find(([weight]) => (place -= weight) < 0)!;
  await happen({ ...surroundings, device, database, account, userId: account.userId });
}
