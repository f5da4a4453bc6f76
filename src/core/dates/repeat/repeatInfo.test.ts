import { afterAll, beforeAll, expect, test } from 'vitest';
import { hitTest, RepeatHitType } from './hitTest.ts';
import { endOfDay, toDate } from '#core/dates/day.ts';
import { MONDAY } from '#core/dates/week.ts';
import { getTaskNextDate } from './getTaskNextDate.ts';
import {
  adjustRepeatInfoForTimezone,
  getAdjustedRepeatInfo,
  getRepeatInfo,
  RepeatType,
} from './repeatInfo.ts';

const before = process.env.TZ;
beforeAll(() => {
  process.env.TZ = 'America/Los_Angeles';
});
afterAll(() => {
  if (before === undefined) delete process.env.TZ;
  else process.env.TZ = before;
});

/** Monday 10 March at 09:00 in Shanghai is Sunday at 18:00 in Los Angeles. */
const time = '2025-03-10T01:00:00.000Z';
const mondays = { repeat: RepeatType.Custom, customType: 'WEEK', interval: 1, weekInfo: [1], monthInfo: [] };

test('a series from another zone keeps its instants: its Mondays are Sundays here', () => {
  const task = { time, timezone: 'Asia/Shanghai' };
  const info = getAdjustedRepeatInfo({ repeat: RepeatType.Custom, repeatInfo: mondays, task });
  expect(info._dayShift).toBe(-1);
  expect(hitTest(time, info)(toDate('2025-03-16'))).toBe(RepeatHitType.isHit);
  expect(hitTest(time, info)(toDate('2025-03-17'))).toBe(RepeatHitType.noHit);
  expect(getTaskNextDate(time, endOfDay('2025-03-09'), info)).toEqual(new Date('2025-03-16T18:00'));
  // Its last Monday in Shanghai is the Sunday before it here.
  expect(hitTest(time, info, null, null, '2025-03-17')(toDate('2025-03-16'))).toBe(RepeatHitType.isHit);
  expect(hitTest(time, info, null, null, '2025-03-16')(toDate('2025-03-16'))).toBe(RepeatHitType.isLate);
});

test.each([
  ['the same day there', '2025-03-10T20:00:00.000Z', 'America/New_York', null],
  ['no zone', time, null, null],
  ['a whole-day series', time, 'Asia/Shanghai', '2025-03-10'],
])('%s: no shift', (_name, masterTime, zone, dateOnly) => {
  expect(adjustRepeatInfoForTimezone(mondays, toDate(masterTime), zone, dateOnly)).toBe(mondays);
});

test('a rule without a description has its code, no rule has no repeat', () => {
  expect(getRepeatInfo({ repeat: RepeatType.Daily, repeatInfo: null })).toEqual({
    repeat: RepeatType.Daily,
    weekStart: MONDAY,
  });
  expect(getRepeatInfo(null)).toEqual({ repeat: RepeatType.None });
});
