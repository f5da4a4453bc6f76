// A server that goes on from a backup knows less than its users. What they tell it must not open a list to somebody else.
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { createServer, type Server } from '../createServer.ts';
import { FILE } from '../storage/openDatabase.ts';
import type { WireRecord } from '../storage/RecordStore.ts';
import { callServer } from '../testing/callServer.ts';
import { at, SyncClient, task } from '../testing/SyncClient.ts';
import { MEMBER_STATUS } from './SharedLists.ts';

/**
 * Serves as the id of an account and as that of a task.
 */
const A = 'a'.repeat(24);

let folder: string;
/**
 * `lose` puts another server here, so take `server.backend` anew after it: what was taken before
 * belongs to a closed one.
 */
let server: Server;
let creator: string;
let friend: string;
let list: string;

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'kestova-test-'));
  server = createServer({ dataFolder: ':memory:' });
  // Made before any backup, so the creator's account outlasts each loss, unlike a friend made
  // within one.
  creator = server.backend.accounts.create();
});
afterEach(() => {
  // Closed first, since after a loss the open database lies in this folder.
  server.close();
  rmSync(folder, { recursive: true });
});

/** What `work` does is lost. Gives what the devices know of the list's members. */
function lose(work: () => void): WireRecord[] {
  // The image is taken before `work` runs. Written to the folder afterwards, it is what the next
  // server starts from.
  const backup = server.backend.database.serialize();
  work();
  // Read while the old server is still open, and with the `list` that `work` may just have set.
  const members = server.backend.records.inList(list, 'ListMember');
  server.close();
  writeFileSync(join(folder, FILE), backup);
  server = createServer({ dataFolder: folder });
  return members;
}

/**
 * Makes the friend too: within `lose`, this loses the friend's account along with the list.
 * `shareList` needs a friend who exists already, and then the account survives.
 */
function makeList(): void {
  friend = server.backend.accounts.create();
  shareList();
}

function shareList(): void {
  list = server.backend.lists.create(creator, '旅行');
  server.backend.lists.setStatus(list, friend, MEMBER_STATUS.JOINED);
}

const tell = (account: string, members: readonly object[]) =>
  new SyncClient(server, account).call('sync/returnLists', { members, deleted: [] });

/** As a device does that comes from another server. */
const register = (userId: string, listIds: string[] = [], userDataId?: string) =>
  callServer(server, 'v3/auth/user/registerVisitor', {
    known: { userId, listIds, userDataId, token: 'x'.repeat(43) },
  });

/**
 * Asks about these three accounts in a fixed order, so the results don't depend on who joined
 * first.
 */
const members = () => [creator, friend, A].filter((account) => server.backend.lists.isMember(list, account));

test('who takes a lost list before its creator is back has to give it up', async () => {
  const known = lose(makeList);
  await register(A, [list]);
  expect(members()).toEqual([A]);
  // Records that the new server itself has made for the taker. They are told after the creator's,
  // and must not bring the taker back.
  const ofTaker = server.backend.records.inList(list, 'ListMember');
  await tell(creator, known);
  await tell(A, ofTaker);
  expect(members()).toEqual([creator]);
  expect(server.backend.lists.find(list)).toMatchObject({ createdBy: creator });
});

test('a list whose creator has gone since the backup stays whole, in the hands of the next one', async () => {
  makeList();
  await new SyncClient(server, friend).upload('TaskV1', task(A, 1, { categoryId: list }));
  const known = lose(() => {
    // Both hear of it within one millisecond.
    const now = Date.now() + 1000;
    server.backend.world.clock = () => now;
    // The values don't matter; the loop just runs the removal to its end.
    for (const _ of server.backend.lists.removeAccount(creator));
  });
  // In any order: another member's device may have told of a part.
  const ofCreator = known.filter(({ userid }) => userid === creator);
  // First a part, then everything, then the same again: neither an incomplete nor a repeated
  // report may change the outcome.
  for (const told of [ofCreator, known, known]) await tell(friend, told);
  expect(members()).toEqual([friend]);
  expect(server.backend.lists.find(list)).toMatchObject({ createdBy: friend });
  expect(server.backend.records.get('TaskV1', A)).toMatchObject({ docStatus: 0 });
});

test("who takes a lost account's id gets none of its lists", async () => {
  const known = lose(makeList);
  // The friend's account was lost with the list, so its id is free to register. The creator's
  // records still name that id as a member.
  await register(friend);
  await tell(creator, known);
  expect(members()).toEqual([creator]);
});

test.each<[string, (joined: WireRecord) => object]>([
  ['with what was said before', (joined) => joined],
  ['with a later time', (joined) => ({ ...joined, updatedAt: '2999-01-01T00:00:00.000Z' })],
  ['with the seal of another', (joined) => ({ ...joined, userid: A, categoryId: list })],
])('who was removed does not come back %s', async (_, tamper) => {
  makeList();
  // Kept from before the removal, so it is a record that this server really made, but an outdated
  // one.
  const joined = server.backend.records.ownInList(friend, list, 'ListMember')[0]!;
  server.backend.lists.setStatus(list, friend, MEMBER_STATUS.LEFT);
  // Loses nothing: the server merely starts again from a backup that already knows of the removal.
  lose(() => {});
  await register(A);
  expect((await tell(friend, [tamper(joined)])).data).toEqual({ openLists: [] });
  expect(members()).toEqual([creator]);
});

test('a stranger who tells of a loss holds up nobody', async () => {
  makeList();
  // Nothing was lost here. A just registers with an id said to be from before, and the members'
  // work has to go on as usual.
  await register(A);
  await tell(A, []);
  // Days of a series belong to its maker, whoever ticks them.
  const day = task(A, 1, { categoryId: list, createdBy: creator });
  expect((await new SyncClient(server, friend).upload('TaskV1', day)).failedItems).toEqual([]);
});

/** Somebody who knows the list makes one of their own with its id. */
async function takeId(): Promise<void> {
  await register(A);
  await new SyncClient(server, A).call('activity/openList/create', { title: '我的', listId: list });
}

test.each<[string, () => Promise<WireRecord[]>]>([
  [
    'has ended',
    async () => {
      shareList();
      // Read before the deletion, while the friend still counts as joined.
      const known = server.backend.records.inList(list, 'ListMember');
      const device = new SyncClient(server, creator);
      await device.call('activity/openList/delete', { listId: list });
      await device.call('auth/user/deleteFromPhone', { userid: creator });
      return known;
    },
  ],
  ['was lost', async () => lose(shareList)],
])('nobody is pulled into another list with the id of one that %s', async (_, makeKnown) => {
  // Has to come before `makeKnown`: `shareList` lets this account in, and the backup must contain
  // it. Otherwise the friend could stay out merely for want of an account.
  friend = server.backend.accounts.create();
  const known = await makeKnown();
  await takeId();
  // A tells a genuine record about the friend, but it was made for the earlier list with this id.
  await tell(
    A,
    known.filter(({ userid }) => userid === friend),
  );
  expect(members()).not.toContain(friend);
});

test('who was removed does not come back, though the server has lost their account too', async () => {
  let joined: WireRecord[] = [];
  let userDataId: string | undefined;
  const known = lose(() => {
    makeList();
    const { lists, records } = server.backend;
    // Taken before the friend leaves, whereas `known` is read at the end of `lose` and so tells of
    // the leaving.
    joined = records.ownInList(friend, list, 'ListMember');
    userDataId = records.list(friend, 'userData')[0]!._id;
    lists.setStatus(list, friend, MEMBER_STATUS.LEFT);
  });
  // The creator's word comes first, so the server has heard of the removal when the friend returns
  // with the older record.
  await tell(creator, known);
  await register(friend, [], userDataId);
  expect((await tell(friend, joined)).data).toEqual({ openLists: [] });
  expect(members()).toEqual([creator]);
});

test('a sub-list with the id of a lost list gets nothing that is written there, and gives way', async () => {
  friend = server.backend.accounts.create();
  const known = lose(shareList);
  await register(A);
  const other = server.backend.lists.create(A, '我的');
  // The friend is a member of A's list as well, so a task written under the sub-list's id could
  // end up there, in A's sight.
  server.backend.lists.setStatus(other, friend, MEMBER_STATUS.JOINED);
  const subList = {
    _id: list,
    title: '小清单',
    type: 1,
    mainListId: other,
    createdAt: at(0),
    updatedAt: at(0),
  };
  await new SyncClient(server, A).upload('TaskCategory', subList);

  await new SyncClient(server, friend).upload('TaskV1', task(A, 1, { categoryId: list }));
  expect(server.backend.records.inList(other, 'TaskV1')).toEqual([]);
  // The friend's records bring back the lost list with both members, though the sub-list has held
  // its id until now.
  await tell(friend, known);
  expect(members()).toEqual([creator, friend]);
});
