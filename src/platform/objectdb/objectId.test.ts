import { expect, test } from 'vitest';
import { isObjectId, newObjectId, toObjectId } from './objectId.ts';

test('new ids are valid, unique and ordered by the second they were made in', () => {
  const ids = Array.from({ length: 20_000 }, newObjectId);
  expect(ids.every(isObjectId)).toBe(true);
  expect(new Set(ids).size).toBe(ids.length);
  const seconds = ids.map((id) => Number.parseInt(id.slice(0, 8), 16));
  expect(seconds).toEqual(seconds.toSorted((a, b) => a - b));
  expect(Math.abs(seconds[0]! - Date.now() / 1000)).toBeLessThan(60);
});

test('an id from outside is lower-cased, anything else is refused', () => {
  expect(toObjectId('ABCDEF0123456789abcdef01')).toBe('abcdef0123456789abcdef01');
  for (const text of [
    '',
    'abcdef0123456789abcdef0',
    'abcdef0123456789abcdef012',
    'abcdef0123456789abcdef0g',
    '../../../../../../passwd',
  ]) {
    expect(() => toObjectId(text)).toThrow(TypeError);
    expect(isObjectId(text)).toBe(false);
  }
});
