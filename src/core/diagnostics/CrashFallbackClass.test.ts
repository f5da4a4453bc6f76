/*
 * Checks which errors count as network trouble, and that the global handler reports only fatal
 * faults of the app while passing every error on.
 */
import { expect, test, vi } from 'vitest';
import { device } from '#platform/device/device.ts';
import { createMemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import { CrashFallbackClass, installGlobalFatalHandler, isNetworkRelated } from './CrashFallbackClass.ts';

// An error is recognised by its flag, its code, its name or its message. "Abort" matches as a
// whole word in the name, but "aborter" does not match.
test.each([
  [{ isNetworkError: true }, true],
  [{ success: false, errCode: 'E_0001' }, true],
  [new TypeError('Failed to fetch'), true],
  [new DOMException('The operation timed out.', 'TimeoutError'), true],
  [new Error('connect ECONNREFUSED'), true],
  [new DOMException('', 'Abort'), true],
  [new Error('the aborter is missing'), false],
  [{ errCode: 'E_GUEST_AUTH' }, false],
  [null, false],
])('%o is the network: %s', (value, expected) => {
  expect(isNetworkRelated(value)).toBe(expected);
});

// The installed flag belongs to the module and is not reset, so a second test here could not
// install the handler again.
test('reports fatal faults once and leaves every error to the handler before it', () => {
  const memory = createMemoryDevice();
  device.fill(memory);
  const before = vi.fn();
  memory.globalErrors.setHandler(before);
  const capture = vi.spyOn(CrashFallbackClass, 'captureFatal').mockImplementation(() => {});
  installGlobalFatalHandler();
  installGlobalFatalHandler();

  const fault = new Error('fault');
  memory.globalErrors.raise(fault, true);
  memory.globalErrors.raise(new Error('survived'), false);
  memory.globalErrors.raise(new TypeError('Failed to fetch'), true);
  // Had the second call wrapped the first handler, the fault would be listed twice.
  expect(capture.mock.calls).toEqual([[fault]]);
  expect(before).toHaveBeenCalledTimes(3);
});
