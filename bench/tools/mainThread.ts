// What the main thread of a page was busy with, in processor time, which doesn't grow on a busy machine.
import type { Page } from '@playwright/test';
import { recordFrames } from './slowestFrames.ts';

/** One line of a recording; times in microseconds. */
export interface TraceEvent {
  name: string;
  pid: number;
  tid: number;
  ts: number;
  /** Processor time. */
  tdur?: number;
  args: { name?: string; data?: { requestId?: string; url?: string; encodedDataLength?: number } };
}

export async function record(page: Page, act: () => Promise<unknown>): Promise<readonly TraceEvent[]> {
  const browser = page.context().browser()!;
  const categories = ['devtools.timeline', 'disabled-by-default-devtools.timeline'];
  await browser.startTracing(page, { categories });
  await act();
  const recording = await browser.stopTracing();
  return (JSON.parse(recording.toString()) as { traceEvents: TraceEvent[] }).traceEvents;
}

/** The tasks of the main thread, in order. */
export function mainTasks(events: readonly TraceEvent[]): readonly TraceEvent[] {
  const threads = events.filter(({ name, args }) => name === 'thread_name' && args.name === 'CrRendererMain');
  const tasks = events.filter(
    ({ name, pid, tid }) =>
      name === 'RunTask' && threads.some((thread) => thread.pid === pid && thread.tid === tid),
  );
  if (tasks.length === 0) throw new Error('the recording holds no tasks');
  return tasks.toSorted((a, b) => a.ts - b.ts);
}

/** Milliseconds of the longest frame while `gesture` runs: of all tasks between two frames together. */
export async function longestFrame(page: Page, gesture: () => Promise<void>): Promise<number> {
  const events = await record(page, () => recordFrames(page, gesture));
  const frames = events.filter(({ name }) => name === 'FireAnimationFrame').map(({ ts }) => ts);
  frames.sort((a, b) => a - b);
  const times = [0];
  for (const { ts, tdur = 0 } of mainTasks(events)) {
    while (ts > (frames[times.length - 1] ?? Infinity)) times.push(0);
    times[times.length - 1]! += tdur;
  }
  return Math.max(...times) / 1000;
}
