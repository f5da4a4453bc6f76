import { setImmediate as afterPendingWork } from 'node:timers/promises';
import { expect, test } from 'vitest';
import { device } from '#platform/device/device.ts';
import { createMemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import { taskEvents } from '#tasks/taskEvents.ts';
import { toastStore } from '#ui/overlays/showToast.ts';
import { noticesToUser } from './noticesToUser.ts';

test('the user hears once that the browser may clear the data: after writing something at a later start', async () => {
  device.fill(createMemoryDevice());
  const warnings: number[] = [];
  for (let start = 1; start <= 3; start += 1) {
    noticesToUser.storageMayBeCleared();
    // oxlint-disable-next-line no-await-in-loop -- one start follows another
    await afterPendingWork();
    warnings.push(toastStore.toasts.length);
    taskEvents.emit({ type: 'created', source: 'user', taskId: '' });
    warnings.push(toastStore.toasts.length);
  }
  expect(warnings).toEqual([0, 0, 0, 1, 1, 1]);
});
