/*
 * Checks when entries end, and that `set` clears out ended ones.
 */
import { expect, test } from 'vitest';
import { ExpiringMap } from './ExpiringMap.ts';

test('what has ended is gone, and takes no memory though nobody asks for it', () => {
  const map = new ExpiringMap<number>(10);
  map.set('a', 1, 0);
  map.set('b', 2, 5);
  map.set('a', 3, 9);
  expect([map.get('a', 18), map.get('a', 19), map.get('b', 14), map.get('b', 15)]).toEqual([
    3,
    null,
    2,
    null,
  ]);
  // At 999, those set from 990 on are still alive: ten.
  for (let now = 20; now < 1000; now += 1) map.set(`${now}`, now, now);
  expect(map.size).toBe(10);
});
