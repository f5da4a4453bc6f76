// A server that goes on from a backup knows its own word again. What somebody else tells it must open nothing.
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { createServer, type Server } from '../createServer.ts';
import { FILE } from '../storage/openDatabase.ts';
import { callServer } from '../testing/callServer.ts';
import { startSession, TokenStore } from './TokenStore.ts';

const PHONE = '13800138000';

interface Session {
  userId: string;
  token: string;
}

let folder: string;
let server: Server;
let now: number;

/**
 * No `sendCode` is given: these tests bind phone numbers directly through the backend.
 */
const open = (dataFolder: string) => createServer({ dataFolder, clock: () => now });

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'kestova-test-'));
  now = Date.UTC(2025, 2, 7);
  // In memory at first. `lose` is what moves the server into the folder.
  server = open(':memory:');
});
afterEach(() => {
  server.close();
  rmSync(folder, { recursive: true });
});

const call = (path: string, body: object) => callServer(server, `v3/auth/user/${path}`, body);
const register = async () => (await call('registerVisitor', {})).data as unknown as Session;
/**
 * `memory` is what a device adds from its own knowledge: `known` for its account, `ended` for
 * sessions that are over.
 */
const renew = async (token: string, memory = {}) => call('loginWithToken', { token, ...memory });
/**
 * Handing over the previous token makes the new one part of the same session, so that ending one
 * ends both.
 */
const signInAgain = ({ userId, token }: Session) => startSession(server.backend, userId, now, token);

function bindAnother(session: Session, phone: string): Session {
  // Gives each binding a time of its own, without which no later one could be told from an earlier
  // one. The token is issued after it, because after a loss the tokens are all that tells the
  // server of the binding.
  now += 1;
  server.backend.accounts.bind(session.userId, { kind: 'phone', value: phone }, { phone });
  return signInAgain(session);
}

/** What a device tells of its account. */
function describe({ userId }: Session) {
  const [preferenceId, userDataId] = ['Preference', 'userData'].map(
    (model) => server.backend.records.list(userId, model)[0]!._id,
  );
  return { userId, preferenceId, userDataId, listIds: [] };
}

/** All that `work` does on the server is lost. */
async function lose<T>(work: () => Promise<T>): Promise<T> {
  // Taken before `work` runs. The result of `work` outlives the loss in the test's variables, as
  // it would on a device.
  const backup = server.backend.database.serialize();
  const result = await work();
  server.close();
  // Removes the whole folder and not just the database, because the server also keeps a file
  // `last-start` in it. The restored server must not find that one.
  rmSync(folder, { recursive: true });
  mkdirSync(folder);
  writeFileSync(join(folder, FILE), backup);
  server = open(folder);
  return result;
}

test('a session that has ended stays ended, with every token that it had', async () => {
  const first = await register();
  const second = signInAgain(first);
  // Started without an earlier token, so it is another session of the same account and must
  // survive the sign-out.
  const other = startSession(server.backend, first.userId, now);
  // The restored server has no memory of issuing this token, and yet signing out with it has to
  // end the two before it.
  const late = await lose(async () => signInAgain(second));
  await call('signOut', { token: late.token });
  const statuses = async () => {
    const answers = await Promise.all([first, second, late, other].map(({ token }) => renew(token)));
    return answers.map(({ status }) => status);
  };
  expect(await statuses()).toEqual([401, 401, 401, 200]);
  // A second loss, with a backup made after the sign-out: the ending is part of the data and
  // holds.
  await lose(async () => {});
  expect(await statuses()).toEqual([401, 401, 401, 200]);
});

test('a device tells which sessions have ended there since the backup', async () => {
  const user = await register();
  const { ended, visitor } = await lose(async () => {
    const { session } = (await call('signOut', { token: user.token })).data;
    // Registered within the loss, so the server does not know this visitor afterwards and has to
    // take it in by its token and `known`.
    const following = await register();
    return { ended: [session], visitor: { ...following, known: describe(following) } };
  });
  expect((await renew(visitor.token, { known: visitor.known, ended })).data.userId).toBe(visitor.userId);
  // The backup had made this token valid again. It was the report in `ended` that closed it.
  expect((await renew(user.token)).status).toBe(401);
});

test('an account that is newer than the backup comes back to its own devices only', async () => {
  const [mine, known, theirs] = await lose(async () => {
    const account = await register();
    return [account, describe(account), await register()];
  });
  // Splits off `userDataId`. `seen` is the rest, which alone must not be enough to get the
  // account.
  const { userDataId, ...seen } = known;
  const token = 'x'.repeat(43);
  // One guess leaves the id out and the other gives a wrong one. Each is tried by registering and
  // with the valid token of another account.
  for (const guess of [seen, { ...seen, userDataId: 'a'.repeat(24) }]) {
    expect((await call('registerVisitor', { known: { ...guess, token } })).status).toBe(401);
    expect((await renew(theirs.token, { known: guess })).status).toBe(401);
  }
  // The first has another first character, the second joins the start of one real token to the
  // last 43 characters of another. Correct `known` data does not make up for either.
  const forged = [mine.token.replace(/^./, 'f'), `${theirs.token.slice(0, -43)}${mine.token.slice(-43)}`];
  for (const each of forged) expect((await renew(each, { known })).status).toBe(401);
  // The refused calls have left nothing behind that could stand in the owner's way.
  expect(server.backend.accounts.user(mine.userId)).toBeNull();

  expect((await renew(mine.token, { known })).data.userId).toBe(mine.userId);
  expect(server.backend.accounts.secretOf(mine.userId)).toBe(userDataId);
});

test('a token made with a stolen copy of the data opens nothing on the server that runs', async () => {
  // The second `register` runs after the loss, so this account belongs to the server that goes on.
  const { userId } = await lose(register).then(register);
  now += 3_600_000;
  const thief = createServer({ dataFolder: ':memory:', clock: () => now });
  const key = server.backend.database.prepare('SELECT key FROM sealKey').get()!;
  thief.backend.database.prepare('UPDATE sealKey SET key = ?').run(key.key!);
  const stolen = new TokenStore(thief.backend.database, thief.backend.world.random);
  // It expires at once, which does not matter here, as an expired token can still be exchanged.
  const owner = { account: userId, expiresAt: now, viewing: false };
  const secret = server.backend.accounts.secretOf(userId)!;
  // Key and secret are the right ones, so the token differs from a real one only in that the
  // running server did not issue it.
  const token = stolen.issueSealed(owner, { issuedAt: now, bindings: [] }, secret);
  thief.close();
  expect((await renew(token)).status).toBe(401);
  server.close();
  // An ordinary restart on an untouched folder is no loss, and the answer stays the same.
  server = open(folder);
  expect((await renew(token)).status).toBe(401);
  // After a loss the server can no longer tell which tokens it issued, so the same token is now
  // accepted.
  await lose(async () => {});
  expect((await renew(token)).status).toBe(200);
});

test.each([
  ['copied after it was last written to', -1, true],
  ['the one that the earlier version used', 1, false],
])('a folder that an earlier version left without a mark, %s', async (_, hours, isBackup) => {
  server.close();
  // Real time instead of a fixed date, because the file system dates the files by it. With -1 the
  // server's clock is an hour behind those dates, with 1 an hour ahead.
  now = Date.now() + hours * 3_600_000;
  server = open(folder);
  await register();
  // Together with removing `last-start` below, this takes away what a server leaves behind of its
  // last start.
  server.backend.database.exec('UPDATE starts SET mark = NULL');
  server.close();
  rmSync(join(folder, 'last-start'));
  server = open(folder);
  expect(server.backend.starts.mayHaveLost(now)).toBe(isBackup);
});

test('whoever has taken an account of before such ids learns nothing from its owner', async () => {
  const [mine, known] = await lose(async () => {
    const { accounts } = server.backend;
    const ids = { account: 'a'.repeat(24), preference: 'b'.repeat(24), userData: 'c'.repeat(24) };
    accounts.takeIn(ids);
    const session = startSession(server.backend, ids.account, now);
    return [session, describe(session)];
  });
  const { userDataId: _, ...seen } = known;
  // An invented token without `userDataId` is accepted for this account, while the account in the
  // test of own devices is refused the same way. The owner who comes second then gets 401 in spite
  // of a real token.
  const taken = await call('registerVisitor', { known: { ...seen, token: 'x'.repeat(43) } });
  expect(taken.status).toBe(200);
  expect((await renew(mine.token, { known })).status).toBe(401);
});

test('of what two accounts came to sign in with, the later binding counts', async () => {
  const [first, second] = [await register(), await register()];
  bindAnother(first, PHONE);
  const [changed, late] = await lose(async () => {
    // In order of time: the first account gives up `PHONE` for another number, then the second one
    // takes it. The restored server still has `PHONE` with the first.
    return [bindAnother(first, '13900139000'), bindAnother(second, PHONE)];
  });
  // One after the other, since the order is the point. `late` claims `PHONE` while the first
  // account still has it, `changed` must not win it back, and repeating `late` must alter nothing.
  for (const { token } of [late, changed, late]) expect((await renew(token)).status).toBe(200);
  const find = (value: string) => server.backend.accounts.find({ kind: 'phone', value });
  expect([find(PHONE), find('13900139000')]).toEqual([second.userId, first.userId]);
  expect(server.backend.accounts.user(second.userId)).toMatchObject({ isFormal: true, phone: PHONE });
});
