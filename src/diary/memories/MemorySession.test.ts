/*
 * Walks a session forwards and back through three pages, one page or none, each time waiting for
 * `ready`, because `begin` chooses only after the stored showings have been read.
 */
import { beforeEach, expect, test } from 'vitest';
import { dateFromDateOnly } from '#core/dates/day.ts';
import { device } from '#platform/device/device.ts';
import { createMemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import type { MemorySource } from './memoryDraw.ts';
import { MemorySession } from './MemorySession.ts';
import { getLastShownMap } from './shownMap.ts';

// Each test gets a newly made device, so that showings stored by one do not weigh on the next.
beforeEach(() => {
  device.fill(createMemoryDevice());
});

const pages = ['2025-01-05', '2025-01-07', '2025-01-09'].map((day): MemorySource => ({
  id: day,
  date: dateFromDateOnly(day),
  content: '写了一点',
  imageCount: 0,
}));

async function start(candidates: readonly MemorySource[], startId?: string): Promise<MemorySession> {
  const session = new MemorySession('user');
  session.begin(candidates, startId);
  await expect.poll(() => session.ready).toBe(true);
  return session;
}

test('a visit begins with the page that was chosen; a draw after going back replaces what came later', async () => {
  const session = await start(pages, pages[1]!.id);
  expect(session.current).toEqual({ id: pages[1]!.id, tip: null });
  expect(session.canGoBack).toBe(false);

  // Call the pages A, B and C in the order they come: the history grows to A, B, C, and two steps
  // back lead to A. The next draw cuts off B and C and appends D, so one step back is A again, at
  // the start.
  session.drawAgain(pages);
  const second = session.current!.id;
  expect(second).not.toBe(pages[1]!.id);
  session.drawAgain(pages);
  expect(session.current!.id).not.toBe(second);
  session.goBack();
  expect(session.current!.id).toBe(second);
  session.goBack();
  session.drawAgain(pages);
  session.goBack();
  expect(session.current!.id).toBe(pages[1]!.id);
  expect(session.canGoBack).toBe(false);
  expect(Object.keys(await getLastShownMap('user'))).toContain(pages[1]!.id);
});

test('a single page comes again and again; without any there is nothing to show', async () => {
  // The id is not among the candidates, so the session falls back to a draw.
  const session = await start(pages.slice(0, 1), 'a page that is gone');
  expect(session.current?.id).toBe(pages[0]!.id);
  expect(session.drawAgain(pages.slice(0, 1))).toBe('ok');
  expect(session.canGoBack).toBe(true);

  // `ready` must turn true without a page too, or `start` would wait in vain.
  const empty = await start([]);
  expect([empty.current, empty.drawAgain([])]).toEqual([null, 'no_candidate']);
});
