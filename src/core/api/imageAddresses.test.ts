/*
 * Checks how a kept picture address becomes the one to load, and how the wish for a size is
 * attached to it. The functions share no state but the device, whose pixel ratio scales the
 * thumbnail widths.
 */
import { beforeEach, expect, test } from 'vitest';
import { device } from '#platform/device/device.ts';
import { createMemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import { imgUrlResizeH, imgUrlThumb, loadAddress } from './imageAddresses.ts';

const KEPT = 'https://kestova.oss-local.kestova.invalid/task/1.jpg';
const OWN = 'http://localhost/storage/kestova/task/1.jpg';
/**
 * Not under the local prefix, so it is loaded unchanged, but "oss-" in its host still lets it be
 * resized.
 */
const HOSTED = 'https://kestova.oss-cn-x.example/task/1.jpg';

beforeEach(() => {
  const memory = createMemoryDevice();
  memory.info = { ...memory.info, pixelRatio: 3 };
  device.fill(memory);
});

test('what a record keeps is loaded from this server', () => {
  expect([KEPT, HOSTED].map(loadAddress)).toEqual([OWN, HOSTED]);
});

// Heights round up, 100.2 to 101, and ignore the pixel ratio.
test.each([
  [KEPT, 100.2, `${OWN}?x-oss-process=image/resize,h_101,m_lfit`],
  [`${KEPT}?v=2`, 90, `${OWN}?v=2&x-oss-process=image/resize,h_90,m_lfit`],
  [`${KEPT}?x-oss-process=a`, 90, `${OWN}?x-oss-process=a`],
  ['blob:http://localhost/1', 90, 'blob:http://localhost/1'],
])('%s at height %d', (url, height, expected) => {
  expect(imgUrlResizeH(url, height)).toBe(expected);
});

// Widths are multiplied by the ratio of 3, then bounded: 100 gives 300, 10 gives 30 and is raised
// to 160, 500 gives 1500 and is cut to 720. An "oss-" in the path alone does not count.
test.each([
  [KEPT, 100, `${OWN}?x-oss-process=image/resize,w_300,m_lfit/quality,q_80`],
  [HOSTED, 10, `${HOSTED}?x-oss-process=image/resize,w_160,m_lfit/quality,q_80`],
  [`${HOSTED}?v=2`, 500, `${HOSTED}?v=2&x-oss-process=image/resize,w_720,m_lfit/quality,q_80`],
  ['https://elsewhere.example/oss-1.jpg', 100, 'https://elsewhere.example/oss-1.jpg'],
  ['/documents/oss-1.jpg', 100, '/documents/oss-1.jpg'],
  [null, 100, ''],
])('%s at width %d', (url, width, expected) => {
  expect(imgUrlThumb(url, width)).toBe(expected);
});
