/*
 * Queues calls for turns and reads from `done` in which order they ran. The calls are made without
 * awaiting, so the first begins at once and the others wait together. One test burns real
 * milliseconds, another moves a mocked clock by hand.
 */
import { expect, test, vi } from 'vitest';
import { Turns } from './Turns.ts';

const busy = () => {
  const end = performance.now() + 2;
  while (performance.now() < end);
};

test('a sender with much to do holds up the others for one piece of it, also with many accounts', async () => {
  const turns = new Turns();
  const done: string[] = [];
  const take = (account: string, network: string) =>
    turns.take({ account, network }, () => {
      busy();
      done.push(account);
    });
  // b to e have accounts without any time spent and stand ahead in the queue, so just the office's
  // time can put them behind "one" and "two".
  const heap = ['a', 'b', 'c', 'd', 'e'].map((account) => take(account, 'office'));
  const others = [take('one', 'home'), take('two', 'away')];
  await Promise.all([...heap, ...others]);
  expect(done.slice(0, 3)).toEqual(['a', 'one', 'two']);
  expect(done).toHaveLength(7);
});

test('who has had much waits for newcomers a few seconds, not until each has had as much', async () => {
  let now = 0;
  const clock = vi.spyOn(performance, 'now').mockImplementation(() => now);
  const turns = new Turns();
  const done: string[] = [];
  const take = (name: string, time: number) =>
    turns.take({ account: name, network: name }, () => {
      now += time;
      done.push(name);
    });
  const newcomer = () => Array.from({ length: 100 }, () => take('newcomer', 100));
  // Forgetting halves 10,000 at once to 5000, then every ten newcomers: 2500, 1250. After 26 of
  // them the newcomer stands at 1350, and "first" gets its second turn.
  await Promise.all([take('first', 10_000), ...newcomer(), take('first', 5)]);
  clock.mockRestore();
  expect(done.lastIndexOf('first')).toBeLessThan(50);
});

test('a turn that fails is followed by the next', async () => {
  const turns = new Turns();
  const sender = { account: null, network: 'home' };
  const fault = turns.take(sender, () => Promise.reject(new Error('broken')));
  const next = turns.take(sender, () => 'done');
  await expect(fault).rejects.toThrow('broken');
  expect(await next).toBe('done');
});
