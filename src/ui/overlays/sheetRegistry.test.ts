/*
 * Checks that waiting ends with the last sheet or with the time limit. The count lives in the
 * module and is shared by both tests, so each must dismiss as many sheets as it presents.
 */
import { afterEach, expect, test, vi } from 'vitest';
import {
  hasPresentedSheet,
  markSheetDismissed,
  markSheetPresented,
  waitUntilNoPresentedSheet,
} from './sheetRegistry.ts';

afterEach(() => vi.useRealTimers());

test('whoever waits goes on when the last sheet has gone, in the order of asking', async () => {
  const told: string[] = [];
  // One dismissal too many leaves the count at 0, so the two sheets below really count as two.
  markSheetDismissed();
  await waitUntilNoPresentedSheet();
  markSheetPresented();
  markSheetPresented();
  const waits = ['first', 'second'].map(async (name) => {
    await waitUntilNoPresentedSheet();
    told.push(name);
  });
  markSheetDismissed();
  await Promise.resolve();
  expect([hasPresentedSheet(), told]).toEqual([true, []]);
  markSheetDismissed();
  await Promise.all(waits);
  expect([hasPresentedSheet(), told]).toEqual([false, ['first', 'second']]);
});

test('nobody waits longer than 2.5 seconds', async () => {
  vi.useFakeTimers();
  markSheetPresented();
  const goOn = vi.fn();
  void waitUntilNoPresentedSheet().then(goOn);
  await vi.advanceTimersByTimeAsync(2499);
  expect(goOn).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1);
  expect(goOn).toHaveBeenCalled();
  // The time limit frees the waiter but leaves the count at 1.
  markSheetDismissed();
});
