// How evenly a weekly review plays on a phone that is four times slower than this machine.
import { setTimeout as sleep } from 'node:timers/promises';
import { Note } from '#core/schema/Note.ts';
import { Task } from '#core/schema/Task.ts';
import { enterApp, signInAs } from '../e2e/tools/enterApp.ts';
import type { RunningServer } from '../e2e/tools/startServer.ts';
import { newRecord } from '../server/storage/newRecord.ts';
import type { Figure } from './Figure.ts';
import { countRenders } from './tools/countRenders.ts';
import { openTestPage } from './tools/openTestPage.ts';
import { slowestFrames } from './tools/slowestFrames.ts';

export const name = 'A weekly review with sixteen titles, processor slowed four times';

const SLOWER = 4;
const MONDAY = '2025-03-03';
/**
 * Noon in a zone eight hours ahead of UTC, and still the same Monday in UTC. The tasks, the start
 * of the week and the address of the page all use this one instant.
 */
const NOON = `${MONDAY}T04:00:00.000Z`;

export async function run(): Promise<Figure[]> {
  const phone = await openTestPage('sync');
  const { page, server } = phone;
  try {
    const renders = await countRenders(page);
    // The arguments are evaluated first, so the records are on the server before the account signs
    // in.
    await signInAs(page, addReviewedWeek(server), server);
    await enterApp(page, server.url);
    // Brings the week from the server into the page's own data before the diary page is opened.
    await page.evaluate(() => window.sync.run());
    await page.goto(`${server.url}/NoteCreatePage/${Date.parse(NOON)}`);
    await phone.slowDown(SLOWER);
    // The review is stored as already read, so it is started again from its menu. The search is
    // limited to the region, as other parts of the page may have a button of that name.
    await page.getByRole('region', { name: 'AI 周记' }).getByRole('button', { name: '更多' }).tap();
    await page.getByRole('button', { name: '重新观看' }).tap();

    // Nothing is touched meanwhile: the review plays by itself, and the action only lets the time
    // pass while frames are recorded.
    const watch = async (label: string, milliseconds: number): Promise<Figure[]> => {
      const before = await renders();
      const frames = await slowestFrames(page, label, () => sleep(milliseconds));
      return [frames, { label: 'renders meanwhile', value: (await renders()) - before, unit: '', atMost: 0 }];
    };
    // Leaves the work of opening the review out of the first figure.
    await sleep(1000);
    const drifting = await watch('titles drifting', 2500);
    // Waits for a text of the next part instead of a fixed time, so that each recording starts
    // with its own part however slowly the page runs.
    await page.getByRole('dialog', { name: '本周回顾' }).getByText('未完成').waitFor();
    const counting = await watch('numbers rolling', 1500);
    // This is the `opening` that `addReviewedWeek` stores; the two strings must stay the same, or
    // the wait runs out.
    await page.getByRole('heading', { name: '灯亮起来的一周。' }).waitFor();
    const telling = await watch('the summary coming in', 1500);
    return [...drifting, ...counting, ...telling];
  } finally {
    await phone.close();
  }
}

/** Gives the account that it belongs to. */
function addReviewedWeek({ backend }: RunningServer): string {
  const { accounts, records } = backend;
  const createdBy = accounts.create();
  const stamps = { createdBy, createdAt: NOON, updatedAt: NOON, docStatus: 0 };
  for (let number = 1; number <= 16; number++) {
    const title = `这一周的第 ${number} 件事`;
    // Odd numbers get status 2 and even ones 1, so the sixteen tasks fall into two groups of
    // eight.
    const due = { time: NOON, isWhole: false, status: 1 + (number % 2) };
    records.put(
      'TaskV1',
      newRecord(Task, { _id: backend.newId(), title, repeat: 0, level: 0, ...due, ...stamps }),
    );
  }
  const review = {
    aiSummary: {
      opening: '灯亮起来的一周。',
      body: '再忙，也看完了整条街的花灯。'.repeat(8),
      closing: '慢慢来。',
    },
    aiHighlights: ['元宵夜看花灯', '橱柜图改到第三版'],
    aiStatus: 2,
    aiHasRead: true,
  };
  const week = { title: '', content: '', rating: 5, startDate: NOON, startDateString: MONDAY };
  records.put('Note', newRecord(Note, { _id: backend.newId(), ...week, ...review, ...stamps }));
  return createdBy;
}
