/*
 * Runs the storage warning through several simulated starts on an in-memory device and counts the
 * toasts, then checks the wording for a guest on an Apple phone.
 */
import { setImmediate as afterPendingWork } from 'node:timers/promises';
import { afterEach, expect, test, vi } from 'vitest';
import { device } from '#platform/device/device.ts';
import { createMemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import { taskEvents } from '#tasks/taskEvents.ts';
import { toastStore } from '#ui/overlays/showToast.ts';
import { noticesToUser } from './noticesToUser.ts';

afterEach(() => vi.unstubAllGlobals());

/** `starts` of the app, in each of which the user writes something. Gives how many warnings there are after each step. */
async function warningsDuring(starts: number): Promise<number[]> {
  device.fill(createMemoryDevice());
  const warnings: number[] = [];
  for (let start = 1; start <= starts; start += 1) {
    noticesToUser.storageMayBeCleared();
    // The stage is read asynchronously before the listener subscribes; an event emitted sooner
    // would be missed.
    await afterPendingWork();
    warnings.push(toastStore.toasts.length);
    taskEvents.emit({ type: 'created', taskId: '' });
    warnings.push(toastStore.toasts.length);
  }
  return warnings;
}

test('the user hears once that the browser may clear the data: after writing something at a later start', async () => {
  // Two counts per start, before and after writing: start 1 only makes the warning due, start 2
  // shows it on writing, start 3 finds it given.
  expect(await warningsDuring(3)).toEqual([0, 0, 0, 1, 1, 1]);
});

test('a visitor on an iPhone signs in before installing: the installed app would be empty', async () => {
  vi.stubGlobal('CSS', { supports: (name: string) => name === '-webkit-touch-callout' });
  // The second start is the first that can warn.
  await warningsDuring(2);
  expect(toastStore.toasts.at(-1)!.detail).toMatch(/^请先登录，再.*安装到主屏幕/);
});
