import sharp from 'sharp';
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { loadAddress } from '#core/api/imageAddresses.ts';
import { Logger, LogLevel } from '#core/diagnostics/Logger.ts';
import { session, toast } from '#core/ports.ts';
import { Note } from '#core/schema/Note.ts';
import { createMemoryDevice, type MemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import { device } from '#platform/device/device.ts';
import { readLocalFile } from '#platform/device/localFile.ts';
import { toObjectId } from '#platform/objectdb/objectId.ts';
import { meetStart } from '#sync/download/knownServer.ts';
import { returnLost } from '#sync/run/returnLost.ts';
import { keptPictures } from '#sync/storage/KeptPictures.ts';
import { OssUtils, uploadProgress } from '#sync/storage/OssUtils.ts';
import { UploadType } from '#sync/storage/UploadType.ts';
import { openTestRun } from '#sync/testing/openTestRun.ts';
import { createServer, type Server } from '../createServer.ts';
import { MEMBER_STATUS } from '../lists/SharedLists.ts';
import { at, SyncClient, task } from '../testing/SyncClient.ts';
import { NamedPictures } from './NamedPictures.ts';
import { removeUnnamedPictures } from './removeUnnamedPictures.ts';
import { SmallerCopies } from './SmallerCopies.ts';

const somebody = { account: null, network: 'home' };
const stillWaiting = new AbortController().signal;
const RECORD = 'a'.repeat(24);
const PICTURE = '/documents/1.jpg';

let server: Server;
let serverTime: number;
let memory: MemoryDevice;
let owner: string;
let stranger: string;
let signedIn: string;
let toasts: unknown[];

const ask = (address: string, request: RequestInit = {}) => server.handle(new Request(address, request));
const statusOf = async (address: string) => (await ask(loadAddress(address))).status;
const addressOf = (name: string) => OssUtils.addressOf(owner, UploadType.task, RECORD, name);
/** Gives the address, or why there is none. */
async function uploadPicture(userId = owner, name = '1.jpg'): Promise<string> {
  const upload = await OssUtils.uploadToOssWithType(userId, UploadType.task, RECORD, name, PICTURE);
  return upload.url ?? upload.failure;
}

beforeEach(async () => {
  Logger.level = LogLevel.NONE;
  serverTime = Date.now();
  server = createServer({ dataFolder: ':memory:', clock: () => serverTime });
  const { accounts, tokens } = server.backend;
  [owner, stranger] = [accounts.create(), accounts.create()];
  signedIn = owner;
  toasts = [];
  memory = createMemoryDevice();
  device.fill(memory);
  const record = (content: unknown) => void toasts.push(content);
  toast.fill({ error: record, success: record, info: record });
  session.fill({
    getUid: () => signedIn,
    getToken: () => tokens.issue({ account: signedIn, expiresAt: Number.MAX_SAFE_INTEGER, viewing: false }),
    isCurrentUserGuest: () => false,
    tryRenewAccessToken: async () => 'refused',
    logoutUser: async () => {},
  });
  vi.stubGlobal('fetch', (address: string, request?: RequestInit) =>
    address.startsWith('blob:') ? realFetch(address) : ask(address, request),
  );
  OssUtils.init(async ({ address, headers, content, onProgress }) => {
    onProgress(content.size);
    const response = await ask(address, { method: 'PUT', headers, body: content });
    return { status: response.status, text: await response.text() };
  });
  const picture = sharp({ create: { width: 900, height: 600, channels: 3, background: '#ffaa00' } });
  await memory.files.writeBlob(PICTURE, new Blob([new Uint8Array(await picture.jpeg().toBuffer())]));
});
const realFetch = globalThis.fetch;

test('a picture goes from the device to the storage and back in the size that a screen asks for', async () => {
  const progress: unknown[] = [];
  const end = uploadProgress.subscribe((event) => progress.push(event));
  const address = await uploadPicture();
  end();
  expect(address).toBe(`https://kestova.oss-local.kestova.invalid/task/${owner}/${RECORD}/1.jpg`);
  expect(progress).toMatchObject([{ filepath: PICTURE, currentSize: expect.any(Number) }]);

  const whole = await ask(loadAddress(address), { headers: { Origin: 'https://elsewhere.example' } });
  expect(whole.headers.get('Access-Control-Allow-Origin')).toBe('*');
  const sent = await memory.files.readBlob(PICTURE);
  expect(Buffer.from(await whole.arrayBuffer()).equals(Buffer.from(await sent.arrayBuffer()))).toBe(true);
});

test.each([
  ['h_60,m_lfit', 240, 160],
  ['w_241,m_lfit/quality,q_80', 360, 240],
  ['w_720,m_lfit/quality,q_80', 720, 480],
  ['h_9999,m_lfit', 900, 600],
])('who asks for %s gets the next copy that is large enough', async (wanted, width, height) => {
  const address = loadAddress(await uploadPicture());
  const small = await ask(`${address}?x-oss-process=image/resize,${wanted}`);
  expect(await sharp(await small.arrayBuffer()).metadata()).toMatchObject({ width, height });
});

describe('an upload', () => {
  test("fails under another account's name", async () => {
    expect(await uploadPicture(stranger)).toBe('refused');
    expect(server.backend.objects.find(`task/${stranger}/${RECORD}/1.jpg`)).toBeNull();
  });

  test.each([
    ['when the credentials have expired', () => (serverTime += 2 * 60 * 60_000)],
    ['when the clock of the device is wrong', () => (serverTime -= 24 * 60 * 60_000)],
  ])('succeeds at the second try %s', async (_, change) => {
    await uploadPicture();
    change();
    expect(await uploadPicture(owner, '2.jpg')).toMatch(/^https:/);
  });

  test('asks for new credentials once, however many pictures were refused with the old ones', async () => {
    await uploadPicture();
    serverTime += 2 * 60 * 60_000;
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
    limiter.count(`object ${owner}`, { calls: 1000, per: 24 * 60 * 60_000 }, serverTime, 1000);
    expect(await uploadPicture()).toBe('unreachable');
    serverTime += 24 * 60 * 60_000;
    expect(await uploadPicture()).toMatch(/^https:/);
  });

  test('counts for the day, up to the limit', async () => {
    const today = new Date().toISOString().slice(0, 10);
    await memory.keyValue.set(`LAST_UPLOAD_DATE_KEY_${owner}`, today);
    await memory.keyValue.set(`UPLOAD_USAGE_KEY_${owner}`, '296');
    expect(
      await Promise.all(['1.jpg', '2.jpg', '3.jpg'].map((name) => uploadPicture(owner, name))),
    ).not.toContain('refused');
    expect(await memory.keyValue.get(`UPLOAD_USAGE_KEY_${owner}`)).toBe('299');

    expect(await uploadPicture(owner, '4.jpg')).toBe('refused');
    expect(toasts).toEqual([{ text1: '已达到今日文件上传限制：299个' }]);
    await memory.keyValue.set(`LAST_UPLOAD_DATE_KEY_${owner}`, '2025-03-07');
    expect(await uploadPicture(owner, '4.jpg')).toMatch(/^https:/);
    expect(await memory.keyValue.get(`UPLOAD_USAGE_KEY_${owner}`)).toBe('1');
  });
});

const plain = (width: number, height: number, progressive = false) =>
  sharp({ create: { width, height, channels: 3, background: '#ffaa00' } })
    .png({ progressive })
    .toBuffer();
const drawing = '<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"/>';

test.each([
  ['a drawing that was sent as a photo', async () => Buffer.from(drawing)],
  ['a small file that would fill the memory of everybody who sees it', () => plain(16_000, 5000)],
  ['a small file that is all in memory until its end', () => plain(5000, 4000, true)],
])('%s is neither taken nor drawn', async (_, make) => {
  const content = await make();
  await memory.files.writeBlob(PICTURE, new Blob([new Uint8Array(content)]));
  expect(await uploadPicture()).toBe('refused');
  const original = { name: '', read: () => content };
  expect(await new SmallerCopies().get(original, 'image/resize,w_3', somebody, stillWaiting)).toBeNull();
});

test('a copy is drawn once, and not for those who have given up', async () => {
  const content = await plain(9, 6);
  const read = vi.fn(() => content);
  const copies = new SmallerCopies();
  const ask = (width: number, request: AbortSignal) =>
    copies.get({ name: '1.png', read }, `image/resize,w_${width}`, somebody, request);
  const [copy] = await Promise.all([
    ask(3, stillWaiting),
    ask(200, AbortSignal.abort()),
    ask(4, stillWaiting),
    ask(3, AbortSignal.abort()),
  ]);
  expect(await ask(3, stillWaiting)).toBe(copy);
  expect(copy).toMatchObject({ type: 'image/webp' });
  expect(read).toHaveBeenCalledOnce();
});

test('a visitor has less room than a user, and both leave some for texts', async () => {
  const { accounts, world } = server.backend;
  const { size } = await readLocalFile(PICTURE);
  world.roomForPictures = 10 * size;
  expect(await uploadPicture()).toBe('noRoom');
  accounts.bind(owner, { kind: 'phone', value: '1' }, {});
  expect(await uploadPicture()).toMatch(/^https:/);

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
  world.freeSpace = () => 3_000_000_000;
  expect([await uploadPicture(), await uploadPicture()]).toEqual(['unreachable', 'unreachable']);
  expect(print.mock.calls).toEqual([[expect.stringMatching(/^The disk .* is nearly full/)]]);
  objects.remove('old');
  expect(await uploadPicture()).toMatch(/^https:/);
});

test('pictures of a deleted account stay in the tasks of others, and nowhere else', async () => {
  const { lists } = server.backend;
  const list = lists.create(stranger, '旅行');
  lists.setStatus(list, owner, MEMBER_STATUS.JOINED);
  const [sender, other] = [new SyncClient(server, owner), new SyncClient(server, stranger)];
  const addPicture = async (id: string, categoryId: string | null, docStatus = 0) => {
    const address = await uploadPicture(owner, `${id}.jpg`);
    await sender.upload('TaskV1', task(id.repeat(24), 1, { categoryId, docStatus, attachment: [address] }));
    return loadAddress(address);
  };
  const [shared, taken] = [await addPicture('a', list), await addPicture('b', list)];
  const gone = [await addPicture('c', null), await addPicture('d', list, 99)];
  await other.upload('TaskV1', { _id: 'b'.repeat(24), categoryId: null, updatedAt: at(2) });
  const diary = await OssUtils.uploadToOssWithType(owner, UploadType.diary, RECORD, 'a.jpg', PICTURE);
  gone.push(loadAddress(diary.url!));
  // The notices that others have had of it show it no longer either.
  const avatar = await OssUtils.uploadToOss(`${owner}_1.jpg`, PICTURE);
  gone.push(loadAddress(avatar));
  const notice = { _id: 'e'.repeat(24), userId: stranger, createUser: { avatar } };
  server.backend.transaction(() => server.backend.records.put('ListNotification', notice));

  await sender.call('auth/user/deleteFromPhone', { userid: owner });
  const answers = await Promise.all([shared, taken, ...gone].map((address) => ask(address)));
  expect(answers.map(({ status }) => status)).toEqual([200, 200, 404, 404, 404, 404]);
});

describe('a picture that no record names any more', () => {
  const DAY = 24 * 60 * 60_000;
  let client: SyncClient;
  const keep = (change = {}, time = 1) =>
    client.upload('TaskV1', { ...task(RECORD, time, { attachment: [addressOf('1.jpg')] }), ...change });
  const passDays = async (days: number) => {
    for (let day = 0; day < days; day++) {
      serverTime += DAY;
      await removeUnnamedPictures(server.backend);
      await removeUnnamedPictures(server.backend);
    }
  };
  const findLost = async () => {
    const question = { pictures: [`task/${owner}/${RECORD}/1.jpg`], reviews: {} };
    return (await client.call('sync/findLost', question)).data.pictures;
  };
  beforeEach(async () => {
    client = new SyncClient(server, owner);
    await uploadPicture();
    await keep();
  });

  test('goes after a month, unless the record is undeleted', async () => {
    await passDays(40);
    await keep({ docStatus: 99 }, 2);
    await passDays(30);
    expect(await statusOf(addressOf('1.jpg'))).toBe(200);
    await keep({ docStatus: 0 }, 3);
    await passDays(1);
    await keep({ docStatus: 99 }, 4);
    // A server that was off for a year, or goes on from a backup, gives devices as much time as ever.
    serverTime += 365 * DAY;
    await passDays(30);
    expect(await statusOf(addressOf('1.jpg'))).toBe(200);
    await passDays(1);
    expect(await statusOf(addressOf('1.jpg'))).toBe(404);

    expect(await findLost()).toEqual([]);
    await keep({ docStatus: 0 }, 5);
    await passDays(1);
    expect(await findLost()).toHaveLength(1);
  });

  test('goes at once when its account needs the room, but not while its record may be on its way', async () => {
    const { accounts, world } = server.backend;
    accounts.bind(owner, { kind: 'phone', value: '1' }, {});
    const { size } = await readLocalFile(PICTURE);
    world.roomForPictures = 2.5 * size;
    await uploadPicture(owner, '2.jpg');
    expect(await uploadPicture(owner, '3.jpg')).toBe('noRoom');
    await keep({ attachment: [] }, 2);
    expect(await uploadPicture(owner, '3.jpg')).toMatch(/^https:/);
    expect(await Promise.all(['1.jpg', '2.jpg', '3.jpg'].map((name) => statusOf(addressOf(name))))).toEqual([
      404, 200, 200,
    ]);
    expect(await uploadPicture(owner, '4.jpg')).toBe('noRoom');
  });

  test.each([
    ['a task', 'TaskV1', { attachment: ['?'] }],
    ['a journal', 'Note', { imgUrl: '?' }],
    ['a diary', 'Diary', { images: ['?'] }],
    ['a message', 'Suggestion', { attachment: ['?'] }],
    ['a theme', 'Theme', { phoneImg: '?' }],
    ['an avatar', 'User', { profilePicUrl: '?' }],
    ['a notice', 'ListNotification', { createUser: { avatar: '?' } }],
  ])('is none as long as %s of somebody else names it', async (_, model, names) => {
    const { backend } = server;
    await keep({ docStatus: 99 }, 2);
    const named = new NamedPictures(backend);
    expect([...named.read()]).not.toEqual([]);
    const key = `task/${owner}/${RECORD}/1.jpg`;
    expect([named.has(key), named.hadOnce(key)]).toEqual([false, true]);

    const record = JSON.parse(JSON.stringify(names).replace('?', addressOf('1.jpg'))) as object;
    backend.transaction(() =>
      backend.records.put(model, { _id: 'b'.repeat(24), createdBy: stranger, ...record }),
    );
    // It came while the server was looking.
    expect(named.has(key)).toBe(true);
    await passDays(40);
    expect(await statusOf(addressOf('1.jpg'))).toBe(200);
  });
});

test('who guesses the names of pictures soon finds none, and others still do', async () => {
  const address = loadAddress(await uploadPicture());
  const load = async (file: string, from: string) =>
    (await server.handle(new Request(address.replace('1.jpg', file)), from)).status;
  const guess = (_: unknown, time: number) => load(`${time}_1.jpg`, `2001:db8:0:1::${time}`);
  const misses = await Promise.all(Array.from({ length: 100 }, guess));
  expect(new Set(misses)).toEqual(new Set([404]));
  expect([await load('1.jpg', '2001:db8:0:1::'), await load('1.jpg', '2001:db8:0:2::')]).toEqual([503, 200]);
  serverTime += 60 * 60_000;
  expect(await load('1.jpg', '2001:db8:0:1::')).toBe(200);
});

test('a page with lost pictures may be looked at again and again', async () => {
  const address = loadAddress(await uploadPicture());
  const look = (_: unknown, time: number) => ask(address.replace('1.jpg', `${time}_1.jpg`));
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
  expect(address).not.toBe('');
  expect((await ask(loadAddress(address))).status).toBe(403);
});

test.each([
  ['no signature', { authorization: undefined }, 'AccessDenied'],
  ['a made-up key', { authorization: 'OSS x:y' }, 'InvalidAccessKeyId'],
  ['another type than was signed', { 'content-type': 'image/png' }, 'SignatureDoesNotMatch'],
  ["a token that is not the key's", { 'x-oss-security-token': 'x' }, 'SignatureDoesNotMatch'],
])('with %s nothing is stored', async (_, changes, code) => {
  let text = '';
  OssUtils.init(async ({ address, headers, content }) => {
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

test('what the server has lost comes back from the device, but for smaller copies', async () => {
  const run = await openTestRun(toObjectId(owner));
  const client = new SyncClient(server, owner);
  run.answer = async (body, path) => (await client.call(path, body)).data;
  const note = { title: '', content: '', rating: 5, startDate: new Date(serverTime) };
  const { _id } = run.create(Note, { ...note, aiSummary: { body: '很好的一周' }, aiGenerateCount: 1 });
  await client.upload('Note', { ...note, _id, createdAt: new Date(), updatedAt: new Date() });

  const picture = await memory.files.readBlob(PICTURE);
  const webp = new Blob([
    Uint8Array.from(
      await sharp(await picture.bytes())
        .webp()
        .toBuffer(),
    ),
  ]);
  const keep = (name: string, copy: Blob) => keptPictures.keep(loadAddress(addressOf(name)), copy, size);
  const size = { width: 900, height: 600 };
  await keep('lost.jpg', picture);
  await keep('small.jpg', webp);
  await keep('there.jpg', new Blob([picture, 'a copy']));
  await uploadPicture(owner, 'there.jpg');
  run.database.write(() => meetStart(run.database, server.backend.starts.name, new Date()));
  await returnLost(run);

  const sizeOf = (name: string) =>
    server.backend.objects.find(`task/${owner}/${RECORD}/${name}`)?.size ?? null;
  expect(['lost.jpg', 'small.jpg', 'there.jpg'].map(sizeOf)).toEqual([picture.size, null, picture.size]);
  expect(server.backend.records.get('Note', _id)).toMatchObject({
    aiSummary: { body: '很好的一周' },
    aiGenerateCount: 1,
  });

  // Another device was faster, with the picture itself.
  await expect(OssUtils.returnPicture(`task/${owner}/${RECORD}/there.jpg`, PICTURE)).rejects.toThrow('409');
  const questions = run.questions.length;
  await returnLost(run);
  expect(run.questions).toHaveLength(questions);
});

test('a lost picture that a proxy finds too large comes back once the proxy lets it pass', async () => {
  const run = await openTestRun(toObjectId(owner));
  run.answer = async (body, path) => (await new SyncClient(server, owner).call(path, body)).data;
  const picture = await memory.files.readBlob(PICTURE);
  await keptPictures.keep(loadAddress(addressOf('lost.jpg')), picture, { width: 900, height: 600 });
  run.database.write(() => meetStart(run.database, server.backend.starts.name, new Date()));
  let limit = 1000;
  let tries = 0;
  OssUtils.init(async ({ address, headers, content }) => {
    tries += 1;
    if (content.size > limit) return { status: 413, text: '' };
    const response = await ask(address, { method: 'PUT', headers, body: content });
    return { status: response.status, text: await response.text() };
  });

  await returnLost(run);
  // Not with every sync.
  await returnLost(run);
  expect(tries).toBe(1);
  limit = Infinity;
  run.time += 60 * 60_000;
  await returnLost(run);
  expect(server.backend.objects.find(`task/${owner}/${RECORD}/lost.jpg`)?.size).toBe(picture.size);
});
