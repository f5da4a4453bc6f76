/*
 * Plays the sharing of lists through the server's calls, with a creator and a guest as two
 * devices. Before each test the variables `server`, `creator`, `guest` and `list` are set anew: an
 * empty server in memory, and one list that the guest is not in yet. Requests go through `ask`,
 * which keeps of an answer whether it was a success. What came of them is then read either in the
 * server's own records or in what a client has after its `download`, which shows what the others
 * really get to see.
 */
import { beforeEach, expect, test } from 'vitest';
import { createServer, type Server } from '../createServer.ts';
import { callServer } from '../testing/callServer.ts';
import { at, SyncClient, task } from '../testing/SyncClient.ts';
import { MEMBER_STATUS, NOTICE } from './SharedLists.ts';

/**
 * Ids for lists, sub-lists and tasks alike: A is a list in one test and a task in another.
 */
const A = 'a'.repeat(24);
const B = 'b'.repeat(24);

let server: Server;
let creator: SyncClient;
let guest: SyncClient;
let list: string;

/**
 * `bind` gives the account its name. The visitor further down is created without it and may not
 * join.
 */
const newPerson = () => {
  const person = new SyncClient(server, server.backend.accounts.create());
  server.backend.accounts.bind(person.userId, { kind: 'test', value: person.userId }, { name: '小明' });
  return person;
};
/**
 * The default body is made at each call, so it names the list of the running test.
 */
const ask = async (person: SyncClient, path: string, body: object = { listId: list }) =>
  (await person.call(`activity/openList/${path}`, body)).statusCode === '10000';
const listsOf = ({ userId }: SyncClient) => server.backend.records.listsOf(userId);
/**
 * A set, so neither order nor number counts. Tests that care how many notices there are read the
 * records themselves.
 */
const noticesOf = ({ userId }: SyncClient) =>
  new Set(server.backend.records.list(userId, 'ListNotification').map(({ type }) => type));

/**
 * The base address is there so that a relative link can be parsed too; the id is taken from the
 * query.
 */
async function invite(): Promise<string> {
  const { data } = await creator.call('activity/openList/getLink', { listId: list });
  return new URL(data.url as string, 'http://localhost/').searchParams.get('inviteId')!;
}

/**
 * Applicant first, then joined. The answers are not checked here, so a refusal shows up only in
 * what the test expects later.
 */
async function joinByInvite(person: SyncClient): Promise<void> {
  await ask(person, 'join', { inviteId: await invite() });
  await ask(creator, 'accept', { listId: list, userId: person.userId });
}

// No rate limits, since some tests ask far more often than a person would: one creates 98 lists in
// a row.
beforeEach(async () => {
  server = createServer({ dataFolder: ':memory:', hasRateLimits: false });
  [creator, guest] = [newPerson(), newPerson()];
  await ask(creator, 'create', { title: '旅行' });
  [list] = listsOf(creator) as [string];
});

test('from the invitation to the shared list', async () => {
  const inviteId = await invite();
  const { data } = await callServer(server, 'public/invite/list/info', { inviteId });
  // `toEqual` also fails on further properties, so the invitation tells these two names and
  // nothing else.
  expect(data).toEqual({ inviterName: '小明', listName: '旅行' });

  expect(await ask(guest, 'join', { inviteId })).toBe(true);
  expect(noticesOf(creator)).toEqual(new Set([NOTICE.APPLIED]));
  await Promise.all([creator.download(), guest.download()]);
  // The creator is shown who asks; who asks is shown nothing yet.
  expect(creator.get('User', guest.userId)).toMatchObject({ name: '小明' });
  expect(guest.get('TaskCategory', list)).toBeUndefined();

  expect(await ask(creator, 'accept', { listId: list, userId: guest.userId })).toBe(true);
  await guest.download();
  expect(guest.get('TaskCategory', list)).toMatchObject({ title: '旅行' });
  expect(listsOf(guest)).toEqual([list]);
  expect(noticesOf(guest)).toEqual(new Set([NOTICE.JOINED]));
});

// The second title replaces the first under the same id, as when a device repeats its request. The
// guest's request with that id succeeds too, but their list gets another id.
test('a list whose creator did not get the answer is not made twice, and nobody takes it by its id', async () => {
  for (const title of ['装秀', '装修']) expect(await ask(creator, 'create', { title, listId: A })).toBe(true);
  expect(await ask(guest, 'create', { title: '我的', listId: A })).toBe(true);
  expect(new Set(listsOf(creator))).toEqual(new Set([list, A]));
  expect(server.backend.lists.find(A)).toMatchObject({ title: '装修', createdBy: creator.userId });
  expect(listsOf(guest)).toEqual([expect.not.stringMatching(A)]);
});

// Of the last column only the keys are used. The guest's id is filled in within the test, because
// there is no guest yet when this table is built.
test.each([
  ['accept', MEMBER_STATUS.APPLICANT, { userId: 'guest' }],
  ['reject', MEMBER_STATUS.APPLICANT, { userId: 'guest' }],
  ['removeUser', MEMBER_STATUS.JOINED, { removeUserId: 'guest' }],
  ['delete', MEMBER_STATUS.JOINED, {}],
])('the creator alone may %s', async (path, status, named) => {
  const member = newPerson();
  await joinByInvite(member);
  server.backend.lists.setStatus(list, guest.userId, status);
  const body = { listId: list, ...Object.fromEntries(Object.keys(named).map((key) => [key, guest.userId])) };
  // Somebody in the list, the guest concerned and a stranger are refused. That the creator then
  // succeeds with the same body shows that it was a matter of who asked.
  for (const other of [member, guest, newPerson()]) expect(await ask(other, path, body)).toBe(false);
  expect(server.backend.lists.statusOf(list, guest.userId)).toBe(status);
  expect(await ask(creator, path, body)).toBe(true);
});

// Functions rather than promises, so that nothing is asked before `beforeEach` has made the server
// and the list.
test.each([
  ['an unknown invitation', () => ask(guest, 'join', { inviteId: '42' })],
  [
    'a visitor',
    async () =>
      ask(new SyncClient(server, server.backend.accounts.create()), 'join', { inviteId: await invite() }),
  ],
  [
    'a member who joins again',
    async () => (await joinByInvite(guest), ask(guest, 'join', { inviteId: await invite() })),
  ],
  ['a link by a stranger', () => ask(guest, 'getLink')],
  ['the creator, who wants to quit', () => ask(creator, 'quit')],
  ['an empty title', () => ask(creator, 'create', { title: '' })],
  ['a title of 61 characters', () => ask(creator, 'create', { title: '字'.repeat(61) })],
])('%s is turned away', async (_, call) => {
  expect(await call()).toBe(false);
});

// The creator counts as the first member, so 19 others fill the list and the guest would be the
// 21st. Likewise the list from `beforeEach` is the first of 99: 98 more are made, and the next is
// refused.
test('99 lists and 20 members are the most', async () => {
  for (let member = 2; member <= 20; member += 1) await joinByInvite(newPerson());
  expect(await ask(guest, 'join', { inviteId: await invite() })).toBe(false);
  for (let count = 2; count <= 99; count += 1)
    expect(await ask(creator, 'create', { title: '多' })).toBe(true);
  expect(await ask(creator, 'create', { title: '多' })).toBe(false);
});

// The link has to be fetched before the guest quits, as a stranger gets none.
test('who has left sees and changes nothing more, and an invitation by them is void', async () => {
  await joinByInvite(guest);
  const { data } = await guest.call('activity/openList/getLink', { listId: list });
  const inviteId = new URL(data.url as string, 'http://localhost/').searchParams.get('inviteId')!;
  expect(await ask(guest, 'quit')).toBe(true);

  expect(listsOf(guest)).toEqual([]);
  expect(await ask(newPerson(), 'join', { inviteId })).toBe(false);
  await creator.upload('TaskV1', task(A, 1, { categoryId: list }));
  await guest.download();
  expect(guest.get('TaskV1', A)).toBeUndefined();
  // Nor do the others see what the former member does from now on.
  server.backend.accounts.bind(guest.userId, { kind: 'phone', value: '1' }, { name: '改名' });
  // The creator's first download in this test, after the renaming: the server still gives the name
  // from the guest's time in the list.
  await creator.download();
  expect(creator.get('User', guest.userId)).toMatchObject({ name: '小明' });
});

test('a deleted list goes with its contents, and the members are told', async () => {
  await joinByInvite(guest);
  await creator.upload('TaskV1', task(A, 1, { categoryId: list }));
  await creator.download();
  expect(await ask(creator, 'delete')).toBe(true);

  expect([listsOf(creator), listsOf(guest)]).toEqual([[], []]);
  expect(noticesOf(guest)).toEqual(new Set([NOTICE.JOINED, NOTICE.DELETED]));
  await creator.download();
  // A deletion reaches the device as a record with `docStatus` 99, not as a gap.
  expect(creator.get('TaskCategory', list)).toMatchObject({ docStatus: 99 });
  expect(creator.get('TaskV1', A)).toMatchObject({ docStatus: 99 });
  // Far newer than the task that was deleted, and still refused: access decides here, not age.
  const late = await guest.upload('TaskV1', task(A, 9_999, { categoryId: list }));
  expect(late.failedItems).toEqual([{ id: A, lostAccess: true }]);
  // They are strangers again.
  server.backend.accounts.bind(guest.userId, { kind: 'phone', value: '1' }, { name: '改名' });
  await creator.download();
  expect(creator.get('User', guest.userId)).toMatchObject({ name: '小明' });
});

test('while a large list is deleted, others are answered, and nothing that they add stays', async () => {
  await joinByInvite(guest);
  const ids = Array.from({ length: 50 }, (_, place) => place.toString(16).padStart(24, '0'));
  await creator.upload('TaskV1', ...ids.map((id) => task(id, 1, { categoryId: list })));
  let now = Date.now();
  // Each look at the clock is 5 ms later than the last, so the time that passes during the
  // deletion does not depend on how fast the machine is.
  server.backend.world.clock = () => (now += 5);
  // Not awaited yet, so that the guest's upload comes while both deletions are under way.
  const deletions = [ask(creator, 'delete'), ask(creator, 'delete')];
  expect((await guest.upload('TaskV1', task(A, 1, { categoryId: list }))).failedItems).toEqual([]);
  // `close` removes the list after its contents, so it is still found here.
  expect(server.backend.lists.find(list)).not.toBeNull();
  await Promise.all(deletions);
  const tasks = server.backend.records.inList(list, 'TaskV1');
  // The 50 tasks and the guest's one. `#changeContents` lists the contents a second time and goes
  // through them without a pause, which catches what came after the first listing.
  expect(tasks.map(({ docStatus }) => docStatus)).toEqual(Array(51).fill(99));
  const notices = server.backend.records.list(guest.userId, 'ListNotification');
  // The deletion that is done with the contents last finds no list any more and stops before the
  // members are told again.
  expect(notices.filter(({ type }) => type === NOTICE.DELETED)).toHaveLength(1);
});

test('the tasks of a deleted sub-list stay in the list, with edits that come after', async () => {
  const subList = { _id: B, title: '行李', type: 1, mainListId: list, createdAt: at(0), updatedAt: at(0) };
  await creator.upload('TaskCategory', subList);
  await creator.upload('TaskV1', task(A, 1, { categoryId: list, subCategoryId: B }));
  expect(await ask(creator, 'delete', { listId: B })).toBe(true);
  await creator.download();
  expect(creator.get('TaskCategory', B)).toMatchObject({ docStatus: 99 });
  const inList = { categoryId: list, subCategoryId: null, docStatus: 0 };
  expect(creator.get('TaskV1', A)).toMatchObject(inList);

  // Later than the task, whose time the deletion has left at 1, so the new title wins. The
  // sub-list that it still names is dropped all the same.
  await creator.upload('TaskV1', task(A, 2, { title: '路上写的', categoryId: list, subCategoryId: B }));
  await creator.download();
  expect(creator.get('TaskV1', A)).toMatchObject({ ...inList, title: '路上写的' });
});

// For a list made by somebody else, `removeAccount` sets the guest to `LEFT` and leaves the others
// a copy of the user without name and picture. The contents are not touched.
test('a deleted account leaves what it has made in the lists of others, and no name', async () => {
  await joinByInvite(guest);
  await guest.upload('TaskV1', task(A, 1, { categoryId: list }));
  await guest.call('auth/user/deleteFromPhone', { userid: guest.userId });
  await creator.download();
  expect(creator.get('User', guest.userId)).toMatchObject({ name: '已注销用户' });
  expect(creator.get('TaskV1', A)).toMatchObject({ docStatus: 0 });
});

// The guest joined first, but coming back renewed the time of their membership, so
// `#longestMember` finds the other member. The applicant does not count. List B has nobody else
// and goes with its task.
test('the lists of a deleted account go on with who has been there longest', async () => {
  const [member, applicant] = [newPerson(), newPerson()];
  await joinByInvite(guest);
  await joinByInvite(member);
  // Who came back has been there for less time.
  await ask(guest, 'quit');
  await joinByInvite(guest);
  const inviteId = await invite();
  await ask(applicant, 'join', { inviteId });
  await ask(creator, 'create', { title: '自己的', listId: B });
  await creator.upload('TaskV1', task(A, 1, { categoryId: list }), task(B, 1, { categoryId: B }));
  await guest.download();

  await creator.call('auth/user/deleteFromPhone', { userid: creator.userId });
  await guest.download();
  expect(guest.get('User', creator.userId)).toMatchObject({ name: '已注销用户' });
  expect(guest.get('TaskCategory', list)).toMatchObject({ createdBy: member.userId, docStatus: 0 });
  expect(guest.get('TaskV1', A)).toMatchObject({ docStatus: 0 });
  // Gone altogether, not kept as a deleted record.
  expect(server.backend.records.get('TaskV1', B)).toBeNull();

  // The invitation came from the former creator and is void, while the application made with it
  // stands: the new creator can accept it, the guest cannot.
  expect(await ask(newPerson(), 'join', { inviteId })).toBe(false);
  const body = { listId: list, userId: applicant.userId };
  expect([await ask(guest, 'accept', body), await ask(member, 'accept', body)]).toEqual([false, true]);
  for (const last of [guest, applicant]) {
    await last.call('auth/user/deleteFromPhone', { userid: last.userId });
  }
  // The list outlives the others' accounts, and the heir has the creator's right to delete it.
  expect(listsOf(member)).toEqual([list]);
  expect(await ask(member, 'delete')).toBe(true);
});

// Deleting the list leaves its creator's membership as it was, so `removeAccount` can come upon
// the list again. `#forget` dismisses members only of a list that is present, so no second notice
// is sent.
test('of a list that was deleted before its creator, the members hear once', async () => {
  await joinByInvite(guest);
  await ask(creator, 'delete');
  const countNotices = () => server.backend.records.list(guest.userId, 'ListNotification').length;
  const count = countNotices();
  await creator.call('auth/user/deleteFromPhone', { userid: creator.userId });
  expect(countNotices()).toBe(count);
});
