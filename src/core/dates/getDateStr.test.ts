/*
 * Pins the label and the overdue flag of task rows at a fixed local time, 10:00 on 7 March 2025.
 * Two small builders make whole-day and timed tasks, which getDateStr labels along separate paths.
 * The developer flag is global, so it is cleared after each test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { GlobalConst } from '#core/shared/GlobalConst.ts';
import { getDateStr, TaskType, withWholeDayTimeDebug } from './getDateStr.ts';

beforeEach(() => {
  vi.useFakeTimers({ now: new Date('2025-03-07T10:00') });
});
afterEach(() => {
  vi.useRealTimers();
  // Left on, the flag would add the clock time to the whole-day labels of later tests.
  GlobalConst.showTestModal = false;
});

const wholeDay = (day: string) => ({ time: new Date(`${day}T23:59`), isWhole: true, dateOnly: day });
const timed = (time: string) => ({ time: new Date(time), isWhole: false });

// Overdue is a matter of days, not hours: 08:00 today has passed by 10:00 but isn't overdue, while
// 23:00 yesterday is. TaskType.normal is never overdue and never says today.
test.each([
  [wholeDay('2025-03-06'), TaskType.today, '03月06日', true],
  [wholeDay('2025-03-07'), TaskType.today, '今天', false],
  [wholeDay('2025-03-08'), TaskType.today, '03月08日', false],
  [wholeDay('2025-03-06'), TaskType.normal, '03月06日', false],
  // The day text wins over the time, which another zone may put on the next day.
  [{ ...wholeDay('2025-03-08'), dateOnly: '2025-03-07' }, TaskType.today, '今天', false],
  [{ ...wholeDay('2025-03-07'), dateOnly: null }, TaskType.today, '今天', false],
  [{ ...wholeDay('2025-03-07'), dateOnly: 'garbage' }, TaskType.today, '今天', false],
  [timed('2025-03-07T08:00'), TaskType.today, '今天 08:00', false],
  [timed('2025-03-06T23:00'), TaskType.today, '03月06日 23:00', true],
  [timed('2025-03-06T23:00'), TaskType.normal, '03月06日', false],
])('%j as %i: "%s", overdue %s', (task, type, dateStr, isExpired) => {
  expect(getDateStr(task, type)).toEqual({ isExpired, dateStr });
});

test('a task without a time shows no date', () => {
  expect(getDateStr({ time: null, isWhole: true })).toBeNull();
});

// The word for a whole day is added only if the label lacks it, and a timed label comes back
// unchanged.
test('developers see the instant that a whole-day task holds', () => {
  GlobalConst.showTestModal = true;
  expect(getDateStr(wholeDay('2025-03-07'))?.dateStr).toBe('今天 全天 23:59');
  expect(withWholeDayTimeDebug('全天', new Date('2025-03-07T23:59'), true)).toBe('全天 23:59');
  expect(withWholeDayTimeDebug('08:00', new Date('2025-03-07T08:00'), false)).toBe('08:00');
});
