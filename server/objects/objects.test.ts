/*
 * Sends pictures through the device's own upload code into a server in the same process, and
 * judges the result by the address returned, the HTTP status and what the backend holds. Before a
 * test, a fresh server in memory gets two accounts, and a device is set up for the first of them.
 * The server reads its time from a variable, so tests let credentials and limits run out by
 * changing it, without waiting. An upload gives an address or a word such as "refused",
 * "unreachable" or "noRoom", and later steps often depend on credentials or counts that an earlier
 * upload left behind.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { loadAddress } from '#core/api/imageAddresses.ts';
import type { MemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import { readLocalFile } from '#platform/device/localFile.ts';
import { OssUtils, uploadProgress } from '#sync/storage/OssUtils.ts';
import { createServer, type Server } from '../createServer.ts';
import { PICTURE, preparePictureDevice, RECORD, sendPicture } from '../testing/pictureDevice.ts';
import { SyncClient, task } from '../testing/SyncClient.ts';

let server: Server;
/**
 * The server's clock reads this anew at each call, so a change takes effect at once. The device is
 * not told of it.
 */
let serverTime: number;
let memory: MemoryDevice;
let owner: string;
let stranger: string;
let toasts: unknown[];

const ask = (address: string, request: RequestInit = {}) => server.handle(new Request(address, request));
const uploadPicture = (userId = owner, name = '1.jpg') => sendPicture(userId, name);

beforeEach(async () => {
  serverTime = Date.now();
  server = createServer({ dataFolder: ':memory:', clock: () => serverTime });
  const { accounts } = server.backend;
  [owner, stranger] = [accounts.create(), accounts.create()];
  ({ memory, toasts } = await preparePictureDevice(server, owner));
});

test('a picture goes from the device to the storage and back in the size that a screen asks for', async () => {
  const progress: unknown[] = [];
  const end = uploadProgress.subscribe((event) => progress.push(event));
  const address = await uploadPicture();
  end();
  expect(address).toBe(`https://kestova.oss-local.kestova.invalid/task/${owner}/${RECORD}/1.jpg`);
  // An array in toMatchObject must also agree in length, so this demands exactly one progress
  // event for the upload.
  expect(progress).toMatchObject([{ filepath: PICTURE, currentSize: expect.any(Number) }]);

  const whole = await ask(loadAddress(address), { headers: { Origin: 'https://elsewhere.example' } });
  expect(whole.headers.get('Access-Control-Allow-Origin')).toBe('*');
  const sent = await memory.files.readBlob(PICTURE);
  expect(Buffer.from(await whole.arrayBuffer()).equals(Buffer.from(await sent.arrayBuffer()))).toBe(true);
});

describe('an upload', () => {
  // The device holds the owner's credentials while the key lies in the stranger's folder, so the
  // signature is right but ownerOfKey names somebody else.
  test("fails under another account's name", async () => {
    expect(await uploadPicture(stranger)).toBe('refused');
    expect(server.backend.objects.find(`task/${stranger}/${RECORD}/1.jpg`)).toBeNull();
  });

  // Two hours outlast the credentials. A day backwards leaves them valid, but dates the request
  // far beyond the 15 minutes that checkSignature allows. A try passes only if its date is within
  // 15 minutes of serverTime.
  test.each([
    ['when the credentials have expired', () => (serverTime += 2 * 60 * 60_000)],
    ['when the clock of the device is wrong', () => (serverTime -= 24 * 60 * 60_000)],
  ])('succeeds at the second try %s', async (_, change) => {
    // Makes the device hold credentials from before the change. Without it the next upload would
    // start with fresh ones and prove nothing.
    await uploadPicture();
    change();
    expect(await uploadPicture(owner, '2.jpg')).toMatch(/^https:/);
  });

  test('asks for new credentials once, however many pictures were refused with the old ones', async () => {
    await uploadPicture();
    serverTime += 2 * 60 * 60_000;
    // Spied on after the first upload, so that the credentials issued for that one are not
    // counted. The three uploads below start together and must share a single renewal.
    const issue = vi.spyOn(server.backend.storageKeys, 'issue');
    const addresses = await Promise.all(
      ['2.jpg', '3.jpg', '4.jpg'].map((name) => uploadPicture(owner, name)),
    );
    expect(addresses).not.toContain('refused');
    expect(issue).toHaveBeenCalledOnce();
  });

  test('fails once the account is deleted, though its credentials live on', async () => {
    await uploadPicture();
    server.backend.accounts.remove(owner);
    expect(await uploadPicture(owner, '2.jpg')).toBe('refused');
  });

  test('waits for another day when the account has sent too many', async () => {
    const { limiter } = server.backend;
    // Uses up the day's 1000 uploads in one call. The name has to be the one that the server
    // counts this account's uploads under, or the next upload would pass.
    limiter.count(`object ${owner}`, { calls: 1000, per: 24 * 60 * 60_000 }, serverTime, 1000);
    expect(await uploadPicture()).toBe('unreachable');
    // A whole day later the count has run out, but so have the credentials: this upload has to
    // renew them as well.
    serverTime += 24 * 60 * 60_000;
    expect(await uploadPicture()).toMatch(/^https:/);
  });

  test('counts for the day, up to the limit', async () => {
    // The day by the real clock, not by serverTime: this count is kept on the device.
    const today = new Date().toISOString().slice(0, 10);
    await memory.keyValue.set(`LAST_UPLOAD_DATE_KEY_${owner}`, today);
    // 296 and three uploads make 299, the limit that the toast names. They run at the same time,
    // so a count that was read and written back without care would end below 299.
    await memory.keyValue.set(`UPLOAD_USAGE_KEY_${owner}`, '296');
    expect(
      await Promise.all(['1.jpg', '2.jpg', '3.jpg'].map((name) => uploadPicture(owner, name))),
    ).not.toContain('refused');
    expect(await memory.keyValue.get(`UPLOAD_USAGE_KEY_${owner}`)).toBe('299');

    expect(await uploadPicture(owner, '4.jpg')).toBe('refused');
    expect(toasts).toEqual([{ text1: '已达到今日文件上传限制：299个' }]);
    // A count from an earlier day is worth nothing: the next upload starts again at 1 instead of
    // being refused as number 300.
    await memory.keyValue.set(`LAST_UPLOAD_DATE_KEY_${owner}`, '2025-03-07');
    expect(await uploadPicture(owner, '4.jpg')).toMatch(/^https:/);
    expect(await memory.keyValue.get(`UPLOAD_USAGE_KEY_${owner}`)).toBe('1');
  });
});

test('a visitor has less room than a user, and both leave some for texts', async () => {
  const { accounts, world } = server.backend;
  const { size } = await readLocalFile(PICTURE);
  // A new account is a visitor and gets 5 percent: 10 sizes × 0.05 is half a picture, so not even
  // one fits. Once a phone is bound, all 10 sizes are its own.
  world.roomForPictures = 10 * size;
  expect(await uploadPicture()).toBe('noRoom');
  accounts.bind(owner, { kind: 'phone', value: '1' }, {});
  expect(await uploadPicture()).toMatch(/^https:/);

  // Less than the 1,000,000,000 bytes that pictures must leave free even for users. The answer is
  // "unreachable" rather than "noRoom", as the disk may have room later. The task below is still
  // stored.
  world.freeSpace = () => 500_000_000;
  expect(await uploadPicture(owner, '2.jpg')).toBe('unreachable');
  const client = new SyncClient(server, owner);
  expect(await client.upload('TaskV1', task(RECORD, 1))).toMatchObject({ failedItems: [] });
});

test('on a full disk, which the console tells of, new pictures take the place of deleted ones', async () => {
  const print = vi.spyOn(console, 'error').mockImplementation(() => {});
  const { objects, world } = server.backend;
  const head = { type: 'image/jpeg', digest: '' };
  server.backend.transaction(() => objects.put('old', owner, head, new Uint8Array(1_000_000)));
  // Exactly what a visitor's picture must leave free, so one of whatever size is refused. The
  // figure stays the same after the removal below: what lets the last upload pass is the space
  // that "old' gave back.
  world.freeSpace = () => 3_000_000_000;
  expect([await uploadPicture(), await uploadPicture()]).toEqual(['unreachable', 'unreachable']);
  // Two refusals, one message: the console is not told again for each picture.
  expect(print.mock.calls).toEqual([[expect.stringMatching(/^The disk .* is nearly full/)]]);
  objects.remove('old');
  expect(await uploadPicture()).toMatch(/^https:/);
});

test('who guesses the names of pictures soon finds none, and others still do', async () => {
  const address = loadAddress(await uploadPicture());
  const load = async (file: string, from: string) =>
    (await server.handle(new Request(address.replace('1.jpg', file)), from)).status;
  // Each guess has a new name and comes from a new address, but all addresses share their first 64
  // bits. The server has to count them together, or changing the address would be enough to go on.
  const guess = (_: unknown, time: number) => load(`${time}_1.jpg`, `2001:db8:0:1::${time}`);
  const misses = await Promise.all(Array.from({ length: 100 }, guess));
  expect(new Set(misses)).toEqual(new Set([404]));
  // After 100 misses even the picture that exists is withheld from that network, while the
  // neighbouring network still gets it. An hour later the first one is served again.
  expect([await load('1.jpg', '2001:db8:0:1::'), await load('1.jpg', '2001:db8:0:2::')]).toEqual([503, 200]);
  serverTime += 60 * 60_000;
  expect(await load('1.jpg', '2001:db8:0:1::')).toBe(200);
});

test('a page with lost pictures may be looked at again and again', async () => {
  const address = loadAddress(await uploadPicture());
  const look = (_: unknown, time: number) => ask(address.replace('1.jpg', `${time}_1.jpg`));
  // 4 × 27 makes 108 misses, more than the 100 that close the storage in the test before. But they
  // are the same 27 names over and over, so they must not count as guesses.
  for (let times = 0; times < 4; times++) await Promise.all(Array.from({ length: 27 }, look));
  expect((await ask(address)).status).toBe(200);
});

test('only a test has sample pictures', async () => {
  const sample = 'http://localhost/storage/kestova/sample/diary1.png';
  expect((await ask(sample)).status).toBe(404);
  server.backend.world.testAccountSecret = '';
  expect((await ask(sample)).status).toBe(200);
});

test('a log of errors is for its owner alone', async () => {
  await memory.files.writeText('/documents/log', '[]');
  const address = await OssUtils.uploadSyncErrorLogs(owner, '2025-03-07.json', '/documents/log');
  // Shows that the upload went through. Otherwise the 403 below could be the answer for a log that
  // was never stored.
  expect(address).not.toBe('');
  expect((await ask(loadAddress(address))).status).toBe(403);
});

// The changes are made after signing. The type is part of the signed text, so another one no
// longer fits the signature. "OSS x:y" has the right form, but no key has the id "x".
test.each([
  ['no signature', { authorization: undefined }, 'AccessDenied'],
  ['a made-up key', { authorization: 'OSS x:y' }, 'InvalidAccessKeyId'],
  ['another type than was signed', { 'content-type': 'image/png' }, 'SignatureDoesNotMatch'],
  ["a token that is not the key's", { 'x-oss-security-token': 'x' }, 'SignatureDoesNotMatch'],
])('with %s nothing is stored', async (_, changes, code) => {
  let text = '';
  // Takes the place of the device's transport, because the upload itself only says "refused" and
  // the code stands in the server's answer. If the device tries again, the last answer is the one
  // compared.
  OssUtils.init(async ({ address, headers, content }) => {
    // A header set to undefined must be left out altogether, or it would be sent as the text
    // "undefined". Names in the changes replace the device's only if they are spelled alike, in
    // lower case.
    const sent = Object.entries({ ...headers, ...changes }).filter(([, value]) => value !== undefined);
    const response = await ask(address, {
      method: 'PUT',
      headers: sent as [string, string][],
      body: content,
    });
    text = await response.text();
    return { status: response.status, text };
  });
  expect(await uploadPicture()).toBe('refused');
  expect(text).toContain(`<Code>${code}</Code>`);
});
