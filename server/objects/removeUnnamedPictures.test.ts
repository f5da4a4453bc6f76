/*
 * Checks when stored pictures leave the server: with their account, after a month without a record
 * that names them, or at once when their account needs the room. The device uploads a picture, a
 * SyncClient uploads the records that name it, and the test calls the cleaning itself instead of
 * waiting for its timer. Whether a picture is still there is mostly read from the status, 200 or
 * 404. Days pass by moving the server's clock, and they count only if the cleaning runs on them.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import { loadAddress } from '#core/api/imageAddresses.ts';
import { readLocalFile } from '#platform/device/localFile.ts';
import { OssUtils } from '#sync/storage/OssUtils.ts';
import { UploadType } from '#sync/storage/UploadType.ts';
import { createServer, type Server } from '../createServer.ts';
import { MEMBER_STATUS } from '../lists/SharedLists.ts';
import { PICTURE, preparePictureDevice, RECORD, sendPicture } from '../testing/pictureDevice.ts';
import { at, SyncClient, task } from '../testing/SyncClient.ts';
import { NamedPictures } from './NamedPictures.ts';
import { removeUnnamedPictures } from './removeUnnamedPictures.ts';

let server: Server;
let serverTime: number;
let owner: string;
let stranger: string;

const ask = (address: string, request: RequestInit = {}) => server.handle(new Request(address, request));
const statusOf = async (address: string) => (await ask(loadAddress(address))).status;
/**
 * Works out the address without uploading, so that records can name a picture and tests can ask
 * for one that is gone.
 */
const addressOf = (name: string) => OssUtils.addressOf(owner, UploadType.task, RECORD, name);
const uploadPicture = (userId = owner, name = '1.jpg') => sendPicture(userId, name);

beforeEach(async () => {
  serverTime = Date.now();
  server = createServer({ dataFolder: ':memory:', clock: () => serverTime });
  const { accounts } = server.backend;
  [owner, stranger] = [accounts.create(), accounts.create()];
  await preparePictureDevice(server, owner);
});

test('pictures of a deleted account stay in the tasks of others, and nowhere else', async () => {
  const { lists } = server.backend;
  const list = lists.create(stranger, '旅行');
  // The owner has to be a member before the tasks below are sent into the stranger's list.
  lists.setStatus(list, owner, MEMBER_STATUS.JOINED);
  const [sender, other] = [new SyncClient(server, owner), new SyncClient(server, stranger)];
  const addPicture = async (id: string, categoryId: string | null, docStatus = 0) => {
    const address = await uploadPicture(owner, `${id}.jpg`);
    // The letter repeated 24 times makes a valid id, and also names the picture, so each task has
    // one of its own.
    await sender.upload('TaskV1', task(id.repeat(24), 1, { categoryId, docStatus, attachment: [address] }));
    return loadAddress(address);
  };
  // Both must survive: "a" still stands in the shared list, "b" is taken out of it below. The task
  // "c" was never in a list and "d" is deleted (99), so their pictures go.
  const [shared, taken] = [await addPicture('a', list), await addPicture('b', list)];
  const gone = [await addPicture('c', null), await addPicture('d', list, 99)];
  // With the later time this change wins. The task has no list afterwards, so
  // findPicturesForOthers can find it only by its owner being another account than the deleted
  // one.
  await other.upload('TaskV1', { _id: 'b'.repeat(24), categoryId: null, updatedAt: at(2) });
  // A diary's picture lies outside the folder "task/", the only one searched for pictures that
  // others need.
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
  await removeUnnamedPictures(server.backend);
  // One row for each of the two pictures kept: the contents of the other four are gone too, not
  // just their names.
  expect(server.backend.database.prepare('SELECT object FROM objectParts').all()).toHaveLength(2);
});

describe('a picture that no record names any more', () => {
  const DAY = 24 * 60 * 60_000;
  let client: SyncClient;
  // Sends the task again under the same id. Callers pass a higher time with each call, so that the
  // change is newer than what the server has.
  const keep = (change = {}, time = 1) =>
    client.upload('TaskV1', { ...task(RECORD, time, { attachment: [addressOf('1.jpg')] }), ...change });
  const passDays = async (days: number) => {
    for (let day = 0; day < days; day++) {
      serverTime += DAY;
      // Run twice a day on purpose: the second look finds countedOn equal to today and must not
      // add a day. 30 days are 60 looks, but make unnamedDays 30.
      await removeUnnamedPictures(server.backend);
      await removeUnnamedPictures(server.backend);
    }
  };
  const findLost = async () => {
    // Asks, as a device would, which of its pictures the server wants back.
    const question = { pictures: [`task/${owner}/${RECORD}/1.jpg`], reviews: {} };
    return (await client.call('sync/findLost', question)).data.pictures;
  };
  beforeEach(async () => {
    client = new SyncClient(server, owner);
    await uploadPicture();
    await keep();
  });

  test('goes after a month, unless the record is undeleted', async () => {
    // Forty days with a name leave the count at 0. It starts with the deletion below and stands at
    // 30 afterwards, which is not yet more than DAYS_KEPT.
    await passDays(40);
    await keep({ docStatus: 99 }, 2);
    await passDays(30);
    expect(await statusOf(addressOf('1.jpg'))).toBe(200);
    // One look while the task is undeleted sets the count back to 0, so the next deletion has the
    // full time again.
    await keep({ docStatus: 0 }, 3);
    await passDays(1);
    await keep({ docStatus: 99 }, 4);
    // A server that was off for a year, or goes on from a backup, gives devices as much time as ever.
    serverTime += 365 * DAY;
    await passDays(30);
    expect(await statusOf(addressOf('1.jpg'))).toBe(200);
    // The year without a look added nothing by itself: the 30 days after it made 30, and this one
    // makes 31, so the picture goes.
    await passDays(1);
    expect(await statusOf(addressOf('1.jpg'))).toBe(404);

    // Nobody needs the picture while its task is deleted. Once the task is back, the next look
    // forgets the removal, and the server asks for the picture again.
    expect(await findLost()).toEqual([]);
    await keep({ docStatus: 0 }, 5);
    await passDays(1);
    expect(await findLost()).toHaveLength(1);
  });

  test('goes at once when its account needs the room, but not while its record may be on its way', async () => {
    const { accounts, world } = server.backend;
    // A visitor would get only 5 percent of the room set below.
    accounts.bind(owner, { kind: 'phone', value: '1' }, {});
    const { size } = await readLocalFile(PICTURE);
    // Two pictures fit, a third would make 3 sizes. At first nothing can give way: the task names
    // 1.jpg, and no record has named 2.jpg yet.
    world.roomForPictures = 2.5 * size;
    await uploadPicture(owner, '2.jpg');
    expect(await uploadPicture(owner, '3.jpg')).toBe('noRoom');
    // Now 1.jpg has been named and no longer is, so it may go at once for 3.jpg.
    await keep({ attachment: [] }, 2);
    expect(await uploadPicture(owner, '3.jpg')).toMatch(/^https:/);
    expect(await Promise.all(['1.jpg', '2.jpg', '3.jpg'].map((name) => statusOf(addressOf(name))))).toEqual([
      404, 200, 200,
    ]);
    // The pictures left, 2.jpg and 3.jpg, were never named. Their records may still be on a
    // device, so they stay and the new one is refused.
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
    // Reading happens in steps, and spreading runs them all. That there is at least one step shows
    // that other calls get their turn in between.
    expect([...named.read()]).not.toEqual([]);
    const key = `task/${owner}/${RECORD}/1.jpg`;
    expect([named.has(key), named.hadOnce(key)]).toEqual([false, true]);

    // The question mark in each row stands for the picture's address, wherever that kind of record
    // keeps it.
    const record = JSON.parse(JSON.stringify(names).replace('?', addressOf('1.jpg'))) as object;
    backend.transaction(() =>
      backend.records.put(model, { _id: 'b'.repeat(24), createdBy: stranger, ...record }),
    );
    // It came while the server was looking.
    expect(named.has(key)).toBe(true);
    // Longer than the 30 days after which the picture would go if only its owner's deleted task
    // had named it.
    await passDays(40);
    expect(await statusOf(addressOf('1.jpg'))).toBe(200);
  });
});
