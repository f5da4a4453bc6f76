import { spawnSync } from 'node:child_process';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { createServer } from '../createServer.ts';
import { at, SyncClient } from '../testing/SyncClient.ts';

async function notices(client: SyncClient) {
  await client.download();
  return [...client.held.values()].filter(({ userId }) => userId === client.userId);
}

test('an announcement reaches everybody who has an account by then, once', async () => {
  const dataFolder = mkdtempSync(join(tmpdir(), 'kestova-announce-'));
  const server = createServer({ dataFolder });
  const announce = (...words: string[]) =>
    spawnSync(process.execPath, ['server/announce.ts', ...words], {
      env: { ...process.env, KESTOVA_DATA: dataFolder },
      encoding: 'utf8',
    });
  const newClient = () => new SyncClient(server, server.backend.accounts.create());
  const early = [newClient(), newClient()];
  await early[0]!.download();

  expect(announce('新版本')).toMatchObject({
    status: 1,
    stderr: expect.stringContaining('title and a text'),
  });
  expect(announce('新版本', '更快了', 'javascript:alert(1)').status).toBe(1);
  expect(announce('新版本', '更快了', 'https://example.com').stdout).toContain('2 accounts');
  for (const client of early) {
    const expected = { type: 1001, title: '新版本', content: '更快了', hasRead: false };
    expect(await notices(client)).toEqual([expect.objectContaining(expected)]);
    expect(await notices(client)).toHaveLength(1);
  }
  expect(await notices(newClient())).toEqual([]);

  // The program was no start of the server, after which devices would bring back what has come since.
  const { records, starts } = server.backend;
  server.close();
  const next = createServer({ dataFolder });
  const since = new Date(records.changes.lastStamp).toISOString();
  expect(next.backend.starts.newsFor(starts.name)).toMatchObject({ since });
  next.close();
  rmSync(dataFolder, { recursive: true });
}, 30_000);

test('whoever comes back after weeks sees when an announcement was made', async () => {
  let now = Date.parse(at(0));
  const server = createServer({ dataFolder: ':memory:', clock: () => now });
  const client = new SyncClient(server, server.backend.accounts.create());
  server.backend.deliveries.announce({ title: '停机', content: '今晚八点起停机一小时。' });
  now += 20 * 24 * 60 * 60_000;
  expect(await notices(client)).toMatchObject([{ title: '停机', createdAt: at(0) }]);
});
