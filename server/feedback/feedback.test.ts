/*
 * Plays one conversation about a piece of feedback through a server and the console script, which
 * work on the same data folder. A phone uploads the record and asks, the script answers as a
 * process of its own, and a tablet of the same account downloads the result, while another account
 * sees none of it. The steps build on each other: the script needs the uploaded record, and the
 * later upload needs the answer to be there already.
 */
import { spawnSync } from 'node:child_process';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { Suggestion } from '#core/schema/Suggestion.ts';
import { createServer } from '../createServer.ts';
import { newRecord } from '../storage/newRecord.ts';
import { at, SyncClient } from '../testing/SyncClient.ts';

const ID = 'a'.repeat(24);
/**
 * Only `updatedAt` follows `second`. The id stays the same, so a later call makes a newer version
 * of the same record, not another one.
 */
const feedback = (second: number, more: object = {}) =>
  newRecord(Suggestion, {
    _id: ID,
    content: '周视图里能不能拖动任务？',
    toService: true,
    createdAt: at(0),
    updatedAt: at(second),
    docStatus: 0,
    ...more,
  });

test('an answer from the console reaches all devices of the user, and nobody else', async () => {
  const dataFolder = mkdtempSync(join(tmpdir(), 'kestova-feedback-'));
  const server = createServer({ dataFolder });
  // Blocks until the script has ended, so its answer is stored before the next step.
  // `KESTOVA_DATA` points it to this test's folder.
  const answer = (...words: string[]) =>
    spawnSync(process.execPath, ['server/answerFeedback.ts', ...words], {
      env: { ...process.env, KESTOVA_DATA: dataFolder },
      encoding: 'utf8',
    });
  const phone = new SyncClient(server, server.backend.accounts.create());
  const tablet = new SyncClient(server, phone.userId);
  const stranger = new SyncClient(server, server.backend.accounts.create());
  const listReplies = async (client: SyncClient) =>
    (await client.call('suggestion/reply/list', { uid: client.userId, sid: ID })).data.data;

  expect(await listReplies(phone)).toEqual([]);
  // Only the service says that it has answered.
  await phone.upload('Suggestion', feedback(1, { toClient: true }));
  await phone.download();
  expect(phone.get('Suggestion', ID)).toMatchObject({ toClient: false });
  // Twice, as when the first answer was lost.
  for (const content of ['还在吗？', '还在吗？'])
    await phone.call('suggestion/reply', { uid: phone.userId, sid: ID, content });

  expect(answer().stdout).toContain('周视图里能不能拖动任务？');
  expect(answer(ID, '可以，长按就行').stdout).toContain('可以，长按就行');
  expect(answer('b'.repeat(24), '谢谢')).toMatchObject({
    status: 1,
    stderr: expect.stringContaining('no feedback'),
  });
  await tablet.download();
  expect(tablet.get('Suggestion', ID)).toMatchObject({ toClient: true, hasRead: false });
  // `toMatchObject` also compares the length of an array, so this proves that the question sent
  // twice was kept once.
  expect(await listReplies(tablet)).toMatchObject([
    { content: '还在吗？', createdBy: { name: '游客' } },
    { content: '可以，长按就行', createdBy: { name: 'Kestova' } },
  ]);

  // A device that has not heard of the answer can't take it back.
  await phone.upload('Suggestion', feedback(2_000_000_000, { toClient: false, hasRead: true }));
  await tablet.download();
  // One upload, two outcomes: `hasRead` is taken from the device, `toClient` stays as the service
  // set it.
  expect(tablet.get('Suggestion', ID)).toMatchObject({ toClient: true, hasRead: true });

  expect(await listReplies(stranger)).toEqual([]);
  const attempt = await stranger.call('suggestion/reply', { uid: stranger.userId, sid: ID, content: '你好' });
  expect(attempt.statusCode).toBe('10001');

  // Without the quotes, too.
  expect(answer(ID, 'All', 'is', 'well').stdout).toContain('Kestova: All is well');
  // The server lets go of its files before their folder is deleted.
  server.close();
  rmSync(dataFolder, { recursive: true });
}, 30_000);
