import { beforeEach, expect, test, vi } from 'vitest';
import { device } from '#platform/device/device.ts';
import { createMemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import { getLastShownMap, markDiaryShown, removeDiaryFromShownMap } from './shownMap.ts';

beforeEach(() => {
  device.fill(createMemoryDevice());
});

test('showings that are stored at the same time are all kept', async () => {
  await Promise.all(['a', 'b', 'c'].map((id) => markDiaryShown('user', id)));
  await Promise.all([removeDiaryFromShownMap('user', 'b'), markDiaryShown('user', 'd')]);
  expect(Object.keys(await getLastShownMap('user'))).toEqual(['a', 'c', 'd']);
  expect(await getLastShownMap('somebody else')).toEqual({});
});

test.each(['null', '[1]', '3', '{"a":'])('a stored %s counts as nothing, and is mended', async (text) => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  await device.keyValue.set('DIARY_MEMORY_LAST_SHOWN_MAP_user', text);
  expect(await getLastShownMap('user')).toEqual({});
  await markDiaryShown('user', 'a');
  expect(Object.keys(await getLastShownMap('user'))).toEqual(['a']);
});
