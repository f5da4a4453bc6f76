/*
 * Checks how smaller copies of uploaded pictures are made, chosen and refused. Each test starts
 * with a new server whose data is in memory, a new account and a prepared picture device, which
 * the upload helper uses. The first test goes the whole way, from an upload to an answer at the
 * picture's address. The others also call SmallerCopies directly with an original of their own, so
 * that they control its bytes, its reads and the signal of each request.
 */
import sharp from 'sharp';
import { beforeEach, expect, test, vi } from 'vitest';
import { loadAddress } from '#core/api/imageAddresses.ts';
import type { MemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import { createServer, type Server } from '../createServer.ts';
import { PICTURE, preparePictureDevice, sendPicture } from '../testing/pictureDevice.ts';
import { SmallerCopies } from './SmallerCopies.ts';

const somebody = { account: null, network: 'home' };
/**
 * Its controller is dropped at once, so this signal never aborts.
 */
const stillWaiting = new AbortController().signal;

let server: Server;
let memory: MemoryDevice;
let owner: string;

const ask = (address: string, request: RequestInit = {}) => server.handle(new Request(address, request));
/**
 * The default is evaluated at each call, so it is the owner that beforeEach has just created.
 */
const uploadPicture = (userId = owner, name = '1.jpg') => sendPicture(userId, name);

beforeEach(async () => {
  server = createServer({ dataFolder: ':memory:' });
  owner = server.backend.accounts.create();
  ({ memory } = await preparePictureDevice(server, owner));
});

// A width of 241 is one more than the copy of 240 offers, so the answer is the one of 360. A
// height of 9999 is beyond every copy and gets 900 by 600, not an enlarged picture.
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

/**
 * One colour compresses to very little, whatever the size: 16,000 by 5000 pixels are a small file,
 * but 240 MB once opened with three bytes each.
 */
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
  // Asks without the upload before it, so drawing has to refuse such content by itself.
  expect(await new SmallerCopies().get(original, 'image/resize,w_3', somebody, stillWaiting)).toBeNull();
});

test('a copy is drawn once, and not for those who have given up', async () => {
  const content = await plain(9, 6);
  const read = vi.fn(() => content);
  const copies = new SmallerCopies();
  const ask = (width: number, request: AbortSignal) =>
    copies.get({ name: '1.png', read }, `image/resize,w_${width}`, somebody, request);
  // Four requests at once, two of them aborted before they start. The two that still wait must
  // share a single read of the original.
  const [copy] = await Promise.all([
    ask(3, stillWaiting),
    ask(200, AbortSignal.abort()),
    ask(4, stillWaiting),
    ask(3, AbortSignal.abort()),
  ]);
  // The same object, not an equal one: a later request gets what was drawn before.
  expect(await ask(3, stillWaiting)).toBe(copy);
  expect(copy).toMatchObject({ type: 'image/webp' });
  expect(read).toHaveBeenCalledOnce();
});
