// How fast an account comes to a new device, and whether the app could still answer a tap meanwhile.
import type { Page } from '@playwright/test';
import { enterApp } from '../e2e/tools/enterApp.ts';
import type { RunningServer } from '../e2e/tools/startServer.ts';
import { newRecord } from '../server/storage/newRecord.ts';
import { Task } from '../src/core/schema/Task.ts';
import type { Figure } from './Figure.ts';
import { openTestPage } from './tools/openTestPage.ts';

export const name = 'First sync, 10,000 tasks';

const TASKS = 10_000;
const DAY = 86_400_000;
const DOWNLOAD = 'sync/download/integrated';

/** Spread over a year around today. */
function addTasks({ backend }: RunningServer): void {
  const { id } = backend.database.prepare("SELECT id FROM records WHERE model = 'User'").get() as {
    id: string;
  };
  backend.transaction(() => {
    for (let index = 0; index < TASKS; index++) {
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
      if (count > 1) start ||= response.request().timing().startTime;
      received += count;
      if (received >= TASKS) resolve(Date.now() - start);
    });
  });
}

/** One line of a recording; times in microseconds. */
interface TraceEvent {
  name: string;
  pid: number;
  tid: number;
  ts: number;
  /** Processor time, which doesn't grow on a busy machine. */
  tdur?: number;
  args: { name?: string; data?: { requestId?: string; url?: string; encodedDataLength?: number } };
}

/** Milliseconds that the page was busy at a stretch once the first tasks were there. */
function longestTask(recording: Buffer): number {
  const { traceEvents: events } = JSON.parse(recording.toString()) as { traceEvents: TraceEvent[] };
  const named = (name: string) => events.filter((event) => event.name === name);
  const questions = named('ResourceSendRequest').filter(({ args }) => args.data?.url?.endsWith(DOWNLOAD));
  const ids = new Set(questions.map(({ args }) => args.data?.requestId));
  const isFull = ({ args: { data } }: TraceEvent) =>
    ids.has(data?.requestId) && data!.encodedDataLength! > 10_000;
  const start = named('ResourceFinish').find(isFull)!.ts;
  const pages = named('thread_name').filter(({ args }) => args.name === 'CrRendererMain');
  const tasks = named('RunTask').filter(
    ({ pid, tid, ts }) => ts >= start && pages.some((page) => page.pid === pid && page.tid === tid),
  );
  if (tasks.length === 0) throw new Error('the recording holds no tasks');
  return Math.max(...tasks.map(({ tdur = 0 }) => tdur)) / 1000;
}

export async function run(): Promise<Figure[]> {
  const phone = await openTestPage('app');
  const { page, server } = phone;
  const browser = page.context().browser()!;
  try {
    await enterApp(page, server.url);
    addTasks(server);
    const download = timeDownload(page);
    await browser.startTracing(page, {
      categories: ['devtools.timeline', 'disabled-by-default-devtools.timeline'],
    });
    await page.evaluate(() => window.app.resetData());
    const time = await download;
    const longest = longestTask(await browser.stopTracing());
    return [
      { label: 'records a second', value: (TASKS / time) * 1000, unit: '', atLeast: 1000 },
      { label: 'longest wait of a tap, in processor time', value: longest, unit: 'ms', atMost: 100 },
    ];
  } finally {
    await phone.close();
  }
}
