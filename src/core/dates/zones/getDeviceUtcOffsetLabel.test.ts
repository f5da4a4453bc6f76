/*
 * Checks whole hours, quarter hours, zero and a negative offset. The mock flips the sign because
 * getTimezoneOffset counts the minutes behind UTC.
 */
import { expect, test, vi } from 'vitest';
import { getDeviceUtcOffsetLabel } from './getDeviceUtcOffsetLabel.ts';

test.each([
  [480, 'UTC+8'],
  [345, 'UTC+5:45'],
  [0, 'UTC+0'],
  [-210, 'UTC-3:30'],
])('%d minutes ahead: %s', (minutes, label) => {
  const date = new Date();
  vi.spyOn(date, 'getTimezoneOffset').mockReturnValue(-minutes);
  expect(getDeviceUtcOffsetLabel(date)).toBe(label);
});
