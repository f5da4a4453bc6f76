/*
 * Brings bodies of 1000 bytes to a server in memory, first against the day's count of a visitor,
 * then against a disk that is nearly full.
 */
import { expect, test } from 'vitest';
import { createServer } from '../createServer.ts';
import { readBody } from './readBody.ts';

test('photos use up nothing that texts need, and visitors stop while the disk has room for everybody else', async () => {
  const server = createServer({ dataFolder: ':memory:', bytesPerDay: 3000 });
  const { accounts, world } = server.backend;
  const [visitor, user] = [accounts.create(), accounts.create()];
  accounts.bind(user, { kind: 'test', value: user }, {});
  const bring = (kind: 'texts' | 'pictures', account: string, network = 'home') => {
    const request = new Request('http://localhost', { method: 'POST', body: 'x'.repeat(1000) });
    return readBody(server.backend, request, 2_000_000, { account, network }, async () => 'taken', kind);
  };
  // Visitors have a third of 3000 bytes, so one picture uses up the day. Texts are counted under
  // another key.
  expect([await bring('pictures', visitor), await bring('pictures', visitor)]).toEqual(['taken', 'noRoom']);
  expect(await bring('texts', visitor)).toBe('taken');

  world.freeSpace = () => 500_000_000;
  // "away" has brought nothing yet, so its refusal comes from the disk alone.
  expect([await bring('texts', visitor, 'away'), await bring('texts', user)]).toEqual(['noRoom', 'taken']);
  server.close();
});
