/*
 * Sends the call through a whole server with three values of Sec-Fetch-Site and expects
 * Clear-Site-Data for same-origin alone; headers.get gives null where the header is absent.
 */
import { expect, test } from 'vitest';
import { createServer } from '../createServer.ts';

test.each([
  ['same-origin', '"storage"'],
  ['cross-site', null],
  ['none', null],
])('a call that is %s empties %s', async (site, emptied) => {
  const server = createServer({ dataFolder: ':memory:' });
  const headers = { 'Sec-Fetch-Site': site };
  const address = 'http://localhost/api/v3/device/emptyStorage';
  const answer = await server.handle(new Request(address, { method: 'POST', headers, body: '{}' }));
  expect(answer.headers.get('Clear-Site-Data')).toBe(emptied);
  server.close();
});
