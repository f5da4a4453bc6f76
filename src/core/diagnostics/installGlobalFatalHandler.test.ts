/*
 * Checks the handler for uncaught errors: it reports a fatal fault of the app, skips survived
 * errors and network failures, and hands all of them to the handler that was set before it.
 */
import { expect, test, vi } from 'vitest';
import { device } from '#platform/device/device.ts';
import { createMemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import { CrashFallbackClass } from './CrashFallbackClass.ts';
import { installGlobalFatalHandler } from './installGlobalFatalHandler.ts';

test('reports fatal faults once and leaves every error to the handler before it', () => {
  const memory = createMemoryDevice();
  device.fill(memory);
  const before = vi.fn();
  memory.globalErrors.setHandler(before);
  // Stubbed, so that nothing enters the process's real queue.
  const capture = vi.spyOn(CrashFallbackClass, 'captureFatal').mockImplementation(() => {});
  installGlobalFatalHandler();
  installGlobalFatalHandler();

  const fault = new Error('fault');
  memory.globalErrors.raise(fault, true);
  memory.globalErrors.raise(new Error('survived'), false);
  memory.globalErrors.raise(new TypeError('Failed to fetch'), true);
  // Only the first of the three errors is both fatal and no network failure.
  expect(capture.mock.calls).toEqual([[fault]]);
  expect(before).toHaveBeenCalledTimes(3);
});
