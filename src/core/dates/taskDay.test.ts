import { expect, test } from 'vitest';
import { endOfDay, formatDateToYMD } from './day.ts';
import { describeInZones } from './zones/describeInZones.ts';
import {
  getEffectiveDateOnly,
  getRecurringEndDate,
  getRecurringEndDateOnly,
  getRecurringFinishBeforeDateOnly,
  getRecurringStartDate,
  getRecurringStartDateOnly,
} from './taskDay.ts';

/** 9 March nowhere on earth. */
const ELSEWHERE = '2025-03-11T12:00:00.000Z';

describeInZones(() => {
  test('the day text goes before the date', () => {
    const rule = {
      task: { time: ELSEWHERE, isWhole: true, dateOnly: '2025-03-09' },
      endDate: ELSEWHERE,
      endDateOnly: '2025-06-30',
      finishBeforeDate: ELSEWHERE,
      finishBeforeDateOnly: '2025-04-01',
    };
    expect(getRecurringStartDate(rule)).toEqual(endOfDay('2025-03-09'));
    expect(getRecurringStartDateOnly(rule)).toBe('2025-03-09');
    expect(getRecurringEndDate(rule)).toEqual(endOfDay('2025-06-30'));
    expect(getRecurringEndDateOnly(rule)).toBe('2025-06-30');
    expect(getRecurringFinishBeforeDateOnly(rule)).toBe('2025-04-01');
  });

  test('without a day text the date counts, without both there is no day', () => {
    const date = new Date(ELSEWHERE);
    expect(getRecurringEndDate({ endDate: ELSEWHERE })).toEqual(date);
    expect(getRecurringEndDateOnly({ endDate: date, endDateOnly: '' })).toBe(formatDateToYMD(date));
    expect(getRecurringEndDate({ endDate: null })).toBeNull();
    expect(getRecurringEndDateOnly({})).toBeNull();
    expect(getRecurringStartDate({ task: null })).toBeNull();
  });

  test.each([
    [{ isWhole: true, dateOnly: '2025-03-10' }, '2025-03-10'],
    [{ isWhole: false, dateOnly: '2025-03-10' }, null],
    [{ isWhole: true }, null],
  ])('the day text that counts for %j is %j', (task, day) => {
    expect(getEffectiveDateOnly({ time: ELSEWHERE, ...task })).toBe(day);
  });
});
