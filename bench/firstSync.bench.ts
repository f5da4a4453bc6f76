// How fast an account comes to a new device, and whether the app could still answer a tap meanwhile.
import type { Page } from '@playwright/test';
import { enterApp } from '../e2e/tools/enterApp.ts';
import type { RunningServer } from '../e2e/tools/startServer.ts';
import { newRecord } from '../server/storage/newRecord.ts';
import { Task } from '../src/core/schema/Task.ts';
import type { Figure } from './Figure.ts';
import { mainTasks, record, type TraceEvent } from './tools/mainThread.ts';
import { openTestPage } from './tools/openTestPage.ts';

/**
 * Puts the tasks straight into the server's database, then resets the data of the app, which makes
 * it download them, while a trace is recorded. Both figures come from this one download: the speed
 * from the network responses, the longest wait from the trace afterwards. The listener for
 * responses must be in place before the reset, or the first answers would be missed.
 */
export const name = 'First sync, 10,000 tasks';

const TASKS = 10_000;
const DAY = 86_400_000;
const DOWNLOAD = 'sync/download/integrated';

/** Spread over a year around today. */
function addTasks({ backend }: RunningServer): void {
  // Needs a user: without one, get() gives undefined and taking the id throws. That is why run()
  // enters the app first.
  const { id } = backend.database.prepare("SELECT id FROM records WHERE model = 'User'").get() as {
    id: string;
  };
  backend.transaction(() => {
    for (let index = 0; index < TASKS; index++) {
      // The offset runs from -180 to 184 days: index 0 lies 180 days back, index 180 is now, index
      // 364 is 184 days ahead, and index 365 starts over.
      const time = new Date(Date.now() + ((index % 365) - 180) * DAY).toISOString();
      const fields = { title: `任务 ${index}`, status: 1, level: 0, repeat: 0, docStatus: 0 };
      const stamps = { time, createdAt: time, updatedAt: time, createdBy: id, timezone: 'Asia/Shanghai' };
      backend.records.put('TaskV1', newRecord(Task, { _id: backend.newId(), ...fields, ...stamps }));
    }
  });
}

interface Answer {
  data: { data: { single: { changes: unknown[] }[] } };
}

/** Milliseconds from the question for the first of the tasks to the answer with the last one. */
function timeDownload(page: Page): Promise<number> {
  let received = 0;
  let start = 0;
  return new Promise((resolve) => {
    page.on('response', async (response) => {
      if (!response.url().endsWith(DOWNLOAD) || received >= TASKS) return;
      const { data } = ((await response.json()) as Answer).data;
      const count = data.single.reduce((sum, { changes }) => sum + changes.length, 0);
      // Answers with one change or none don't start the clock, and ||= keeps the first start. With
      // answers of 1, 500 and 500 changes, time runs from the second request. Both ends are
      // milliseconds of the wall clock, so they can be subtracted.
      if (count > 1) start ||= response.request().timing().startTime;
      received += count;
      if (received >= TASKS) resolve(Date.now() - start);
    });
  });
}

/** Milliseconds that the page was busy at a stretch once the first tasks were there. */
function longestTask(events: readonly TraceEvent[]): number {
  const named = (name: string) => events.filter((event) => event.name === name);
  const questions = named('ResourceSendRequest').filter(({ args }) => args.data?.url?.endsWith(DOWNLOAD));
  // The event for a finished request is matched by its id, as the address is read from the event
  // that sent it.
  const ids = new Set(questions.map(({ args }) => args.data?.requestId));
  const isFull = ({ args: { data } }: TraceEvent) =>
    ids.has(data?.requestId) && data!.encodedDataLength! > 10_000;
  const start = named('ResourceFinish').find(isFull)!.ts;
  const tasks = mainTasks(events).filter(({ ts }) => ts >= start);
  // Trace times are microseconds: a tdur of 85,000 becomes 85 ms.
  return Math.max(...tasks.map(({ tdur = 0 }) => tdur)) / 1000;
}

export async function run(): Promise<Figure[]> {
  const phone = await openTestPage('app');
  const { page, server } = phone;
  try {
    await enterApp(page, server.url);
    addTasks(server);
    const download = timeDownload(page);
    const events = await record(page, async () => {
      await page.evaluate(() => window.app.resetData());
      await download;
    });
    return [
      { label: 'records a second', value: (TASKS / (await download)) * 1000, unit: '', atLeast: 1000 },
      {
        label: 'longest wait of a tap, in processor time',
        value: longestTask(events),
        unit: 'ms',
        atMost: 100,
      },
    ];
  } finally {
    await phone.close();
  }
}
