import { expect, test, vi } from 'vitest';
import { device, type AppStateValue } from '#platform/device/device.ts';
import { createMemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import { SyncErrorLogUtils } from '#sync/errorLog/ErrorLog.ts';
import { syncHandler } from '#sync/syncHandler.ts';
import { syncOnReturn } from './syncOnReturn.ts';

const NOTHING = { success: true, uploaded: [], failed: [], skipped: [] };

test.each<[states: AppStateValue[], syncs: number]>([
  [['inactive', 'active'], 0],
  [['background', 'active'], 1],
  [['inactive', 'background', 'active', 'background', 'active'], 2],
])('%j: %i syncs, and one report of errors after the last', (states, syncs) => {
  vi.useFakeTimers();
  const memory = createMemoryDevice();
  device.fill(memory);
  const sync = vi.spyOn(syncHandler, 'sync').mockReset().mockResolvedValue();
  const report = vi
    .spyOn(SyncErrorLogUtils, 'uploadAllUnuploadedFiles')
    .mockReset()
    .mockResolvedValue(NOTHING);
  const end = syncOnReturn();
  for (const state of states) memory.appState.set(state);
  expect(sync).toHaveBeenCalledTimes(syncs);
  vi.advanceTimersByTime(8000);
  expect(report).toHaveBeenCalledTimes(Math.min(1, syncs));
  // The window was in sight, and the user turns to it.
  memory.appState.set('active');
  memory.appState.notify();
  expect(sync).toHaveBeenCalledTimes(syncs + 1);
  end();
  vi.useRealTimers();
});
