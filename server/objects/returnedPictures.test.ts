// Pictures and reviews that the server has lost, and a device still has.
import sharp from 'sharp';
import { beforeEach, expect, test } from 'vitest';
import { loadAddress } from '#core/api/imageAddresses.ts';
import { Note } from '#core/schema/Note.ts';
import type { MemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import { toObjectId } from '#platform/objectdb/objectId.ts';
import { meetStart } from '#sync/download/knownServer.ts';
import { returnLost } from '#sync/run/returnLost.ts';
import { keptPictures } from '#sync/storage/KeptPictures.ts';
import { OssUtils } from '#sync/storage/OssUtils.ts';
import { UploadType } from '#sync/storage/UploadType.ts';
import { openTestRun } from '#sync/testing/openTestRun.ts';
import { createServer, type Server } from '../createServer.ts';
import { PICTURE, preparePictureDevice, RECORD, sendPicture } from '../testing/pictureDevice.ts';
import { SyncClient } from '../testing/SyncClient.ts';

/**
 * The server starts without the pictures and the summary that the device keeps, which is how these
 * tests play a loss.
 */
let server: Server;
let serverTime: number;
let memory: MemoryDevice;
let owner: string;

const ask = (address: string, request: RequestInit = {}) => server.handle(new Request(address, request));
const addressOf = (name: string) => OssUtils.addressOf(owner, UploadType.task, RECORD, name);
const uploadPicture = (userId = owner, name = '1.jpg') => sendPicture(userId, name);

beforeEach(async () => {
  serverTime = Date.now();
  server = createServer({ dataFolder: ':memory:', clock: () => serverTime });
  owner = server.backend.accounts.create();
  ({ memory } = await preparePictureDevice(server, owner));
});

test('what the server has lost comes back from the device, but for smaller copies', async () => {
  const run = await openTestRun(toObjectId(owner));
  const client = new SyncClient(server, owner);
  // Leads the run's questions straight to the server, so returnLost gets real answers.
  run.answer = async (body, path) => (await client.call(path, body)).data;
  const note = { title: '', content: '', rating: 5, startDate: new Date(serverTime) };
  const { _id } = run.create(Note, { ...note, aiSummary: { body: '很好的一周' }, aiGenerateCount: 1 });
  // Sent without aiSummary and aiGenerateCount, which only the device's note has. These are what
  // the server has "lost".
  await client.upload('Note', { ...note, _id, createdAt: new Date(), updatedAt: new Date() });

  const picture = await memory.files.readBlob(PICTURE);
  // The smaller copies that resizeImage draws are WebP. A kept file of this type stands for such a
  // copy, which must not come back in place of the original.
  const webp = new Blob([
    Uint8Array.from(
      await sharp(await picture.bytes())
        .webp()
        .toBuffer(),
    ),
  ]);
  // Uses `size` from the line below. That works because the function is first called after it has
  // been set.
  const keep = (name: string, copy: Blob) => keptPictures.keep(loadAddress(addressOf(name)), copy, size);
  const size = { width: 900, height: 600 };
  await keep('lost.jpg', picture);
  await keep('small.jpg', webp);
  // Longer than the uploaded picture by the text "a copy", so the size found on the server tells
  // which of the two it has.
  await keep('there.jpg', new Blob([picture, 'a copy']));
  await uploadPicture(owner, 'there.jpg');
  run.database.write(() => meetStart(run.database, server.backend.starts.name, new Date()));
  await returnLost(run);

  const sizeOf = (name: string) =>
    server.backend.objects.find(`task/${owner}/${RECORD}/${name}`)?.size ?? null;
  // The lost picture is back in full, the smaller copy was not sent, and the picture already there
  // was not replaced by the longer one.
  expect(['lost.jpg', 'small.jpg', 'there.jpg'].map(sizeOf)).toEqual([picture.size, null, picture.size]);
  expect(server.backend.records.get('Note', _id)).toMatchObject({
    aiSummary: { body: '很好的一周' },
    aiGenerateCount: 1,
  });

  // Another device was faster, with the picture itself.
  await expect(OssUtils.returnPicture(`task/${owner}/${RECORD}/there.jpg`, PICTURE)).rejects.toThrow('409');
  const questions = run.questions.length;
  // What was returned is settled: a second run doesn't even ask the server.
  await returnLost(run);
  expect(run.questions).toHaveLength(questions);
});

test('a lost picture that a proxy finds too large comes back once the proxy lets it pass', async () => {
  const run = await openTestRun(toObjectId(owner));
  run.answer = async (body, path) => (await new SyncClient(server, owner).call(path, body)).data;
  const picture = await memory.files.readBlob(PICTURE);
  await keptPictures.keep(loadAddress(addressOf('lost.jpg')), picture, { width: 900, height: 600 });
  run.database.write(() => meetStart(run.database, server.backend.starts.name, new Date()));
  // Bytes that the pretended proxy lets through, fewer than the picture has.
  let limit = 1000;
  let tries = 0;
  OssUtils.init(async ({ address, headers, content }) => {
    tries += 1;
    // Answered before the server is asked, as a proxy would. The try is counted first, so refused
    // ones count too.
    if (content.size > limit) return { status: 413, text: '' };
    const response = await ask(address, { method: 'PUT', headers, body: content });
    return { status: response.status, text: await response.text() };
  });

  await returnLost(run);
  // Not with every sync.
  await returnLost(run);
  // Two runs, one try: after a 413 the picture has to wait.
  expect(tries).toBe(1);
  limit = Infinity;
  // An hour on the run's own clock, while serverTime stays. The limit alone would not bring the
  // picture back, as the device must also be ready to try again.
  run.time += 60 * 60_000;
  await returnLost(run);
  expect(server.backend.objects.find(`task/${owner}/${RECORD}/lost.jpg`)?.size).toBe(picture.size);
});
