import { beforeEach, expect, test } from 'vitest';
import { device } from '#platform/device/device.ts';
import { createMemoryDevice } from '#platform/device/memoryDevice.ts';
import { imgUrlResizeH, imgUrlThumb } from './imageAddresses.ts';
import { OBJECT_STORAGE_ADDRESS } from './settings.ts';

const OWN = `${OBJECT_STORAGE_ADDRESS}task/1.jpg`;
const HOSTED = 'https://kestova.oss-cn-x.example/task/1.jpg';

beforeEach(() => {
  const memory = createMemoryDevice();
  memory.info = { ...memory.info, pixelRatio: 3 };
  device.fill(memory);
});

test.each([
  [OWN, 100.2, `${OWN}?x-oss-process=image/resize,h_101,m_lfit`],
  [`${OWN}?v=2`, 90, `${OWN}?v=2&x-oss-process=image/resize,h_90,m_lfit`],
  [`${OWN}?x-oss-process=a`, 90, `${OWN}?x-oss-process=a`],
  ['blob:http://localhost/1', 90, 'blob:http://localhost/1'],
])('%s at height %d', (url, height, expected) => {
  expect(imgUrlResizeH(url, height)).toBe(expected);
});

test.each([
  [OWN, 100, `${OWN}?x-oss-process=image/resize,w_300,m_lfit/quality,q_80`],
  [HOSTED, 10, `${HOSTED}?x-oss-process=image/resize,w_160,m_lfit/quality,q_80`],
  [`${HOSTED}?v=2`, 500, `${HOSTED}?v=2&x-oss-process=image/resize,w_720,m_lfit/quality,q_80`],
  ['https://elsewhere.example/oss-1.jpg', 100, 'https://elsewhere.example/oss-1.jpg'],
  ['/documents/oss-1.jpg', 100, '/documents/oss-1.jpg'],
  [null, 100, ''],
])('%s at width %d', (url, width, expected) => {
  expect(imgUrlThumb(url, width)).toBe(expected);
});
