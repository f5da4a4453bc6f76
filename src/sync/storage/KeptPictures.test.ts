import { beforeEach, expect, test } from 'vitest';
import { Logger, LogLevel } from '#core/diagnostics/Logger.ts';
import { device } from '#platform/device/device.ts';
import { createMemoryDevice, type MemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import { KeptPictures } from './KeptPictures.ts';

const FOLDER = '/caches/pictures';
/** Of the server. */
const address = (name: number | string, size = '') =>
  `https://kestova.oss-local.kestova.invalid/diary/${name}.jpg${size && `?x-oss-process=image/resize,${size}`}`;

let memory: MemoryDevice;
let kept: KeptPictures;

const keep = (name: number | string, width = 100, content = String(name)) =>
  kept.keep(address(name), new Blob([content]), { width, height: 2 * width });
const read = async (url: string | undefined) => url && (await fetch(url)).text();
const find = async (name: number | string) => read((await kept.find(address(name)))?.url);

beforeEach(() => {
  Logger.level = LogLevel.NONE;
  memory = createMemoryDevice();
  device.fill(memory);
  kept = new KeptPictures();
});

test('the largest copy stands in for all sizes, also after a restart', async () => {
  await keep('a', 100, 'small');
  await keep('a', 200, 'large');
  await keep('a', 150, 'medium');
  expect(await memory.files.list(FOLDER)).toHaveLength(1);
  kept = new KeptPictures();
  expect(await find('a')).toBe('large');
  const isEnough = async (size: string) => (await kept.find(address('a', size)))?.isEnough;
  expect(await Promise.all(['w_200', 'h_400', 'w_201', 'h_401', ''].map(isEnough))).toEqual([
    true,
    true,
    false,
    false,
    false,
  ]);
  expect(await kept.find('https://elsewhere.example/a.jpg')).toBeUndefined();
});

test('of many hundreds those remain that were kept or shown last', async () => {
  for (let name = 0; name < 600; name += 1) {
    await keep(name);
    // Somebody looks at this one again and again.
    await find(0);
  }
  kept = new KeptPictures();
  expect(await memory.files.list(FOLDER)).toHaveLength(400);
  expect([await find(0), await find(1), await find(599)]).toEqual(['0', undefined, '599']);
});

test('the oldest make room for what the server lacks, and are still seen in this window', async () => {
  const writeBlob = memory.files.writeBlob.bind(memory.files);
  memory.files.writeBlob = async (path, content) => {
    const isFull = (await memory.files.exists(FOLDER)) && (await memory.files.list(FOLDER)).length > 60;
    if (isFull && !path.startsWith(FOLDER)) throw new Error('full');
    await writeBlob(path, content);
  };
  for (let name = 0; name < 100; name += 1) await keep(name);
  await kept.makeRoomFor(() => memory.files.writeBlob('/documents/photo', new Blob(['new'])));
  expect(await memory.files.readText('/documents/photo')).toBe('new');
  expect(await find(0)).toBe('0');
  kept = new KeptPictures();
  expect([await find(0), await find(99)]).toEqual([undefined, '99']);

  memory.files.writeBlob = () => Promise.reject(new Error('full'));
  await expect(kept.makeRoomFor(() => memory.files.writeBlob('/documents/b', new Blob()))).rejects.toThrow(
    'full',
  );
});

test('a save that fails for another reason leaves most copies where they are', async () => {
  for (let name = 0; name < 100; name += 1) await keep(name);
  await expect(kept.makeRoomFor(() => Promise.reject(new Error('closed')))).rejects.toThrow('closed');
  kept = new KeptPictures();
  expect([await find(0), await find(99)]).toEqual([undefined, '99']);
});
