/*
 * Plays two requests for the list picker against a real `SheetMotion` on fake time, to pin down
 * the order in which the first sheet leaves, its callbacks run and the second request moves in.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { SheetMotion } from '#platform/screen/layers/SheetMotion.ts';
import { stubFrames } from '#platform/screen/testing/stubFrames.ts';
import { CategoryListStore } from './CategoryListStore.ts';

beforeEach(stubFrames);
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test('a picker asked for while the last one leaves waits for its end and keeps its own callbacks', async () => {
  const store = new CategoryListStore();
  const sheet = new SheetMotion();
  const told: string[] = [];
  const rest = async () => {
    sheet.setStops([400]);
    await vi.advanceTimersByTimeAsync(1000);
  };
  store.attach(sheet);

  store.show({ mainCategoryId: 'first', onDismiss: () => told.push('first dismissed') });
  await rest();
  // The promise notes what the store holds when it resolves, which shows whether the second
  // request has already taken over.
  void store.hide().then(() => told.push(`moved, then ${store.request?.mainCategoryId}`));
  store.show({ mainCategoryId: 'second', onDismiss: () => told.push('second dismissed') });
  expect(store.request?.mainCategoryId).toBe('first');
  await rest();
  // `onDismiss` comes before whoever awaits `hide`, and by then the first request is cleared but
  // the second not yet in place.
  expect(told).toEqual(['first dismissed', 'moved, then undefined']);
  expect([sheet.phase.current(), store.request?.mainCategoryId]).toEqual(['mounting', 'second']);

  await rest();
  // This time the sheet goes without a call to `hide`, and `onDismiss` must still come.
  sheet.release(3000);
  await rest();
  expect([store.request, told.slice(2)]).toEqual([null, ['second dismissed']]);
});
