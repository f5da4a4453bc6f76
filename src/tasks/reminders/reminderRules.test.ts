/*
 * Checks the pure rules: which title and instant a config gets, when it gets none, and which rows
 * the picker offers. The instants are written without an offset, so they mean local time in
 * whichever zone the cases run.
 */
import { expect, test } from 'vitest';
import { describeInZones } from '#core/dates/zones/describeInZones.ts';
import { getReminderDataSource, mergeReminderConfig } from './reminderRules.ts';

describeInZones(() => {
  // Seconds are dropped before the minutes are taken off: 09:30:45 less 30 minutes gives 09:00,
  // not 09:00:45.
  test.each([
    [{ type: 1, data: 30 }, '2024-03-10T09:30:45', null, '提前30分钟', '2024-03-10T09:00'],
    [{ type: 1 }, '2024-03-10T09:30:45', null, '准时', '2024-03-10T09:30'],
    [{ type: 1, data: 90 }, '2024-03-12T09:30', null, '提前1.5小时', '2024-03-12T08:00'],
    [{ type: 1, data: 1440 }, '2024-03-13T09:30', null, '提前1天', '2024-03-12T09:30'],
    [
      { type: 2, data: 1, time: '20:15' },
      '2024-03-13T23:59',
      '2024-03-13',
      '提前1天(20:15)',
      '2024-03-12T20:15',
    ],
    // The day text goes before a time that was written in another zone.
    [{ type: 2, data: 0 }, '2024-03-13T11:59', '2024-03-14', '当天(08:00)', '2024-03-14T08:00'],
    [{ type: 2, data: 0 }, '2024-03-13T11:59', null, '当天(08:00)', '2024-03-13T08:00'],
  ])('%j for a task at %s (%s): %s, rings at %s', (config, time, dateOnly, title, instant) => {
    const merged = mergeReminderConfig(new Date(time), config, dateOnly);
    expect(merged).toEqual({ ...config, title, reminderDate: new Date(instant) });
  });
});

// Without a type there is no instant, even if an amount is there; the title then falls through to
// the wording for days.
test.each([
  [{}, {}],
  [{ type: 0 }, { type: 0, title: '不提醒' }],
  [{ data: 2 }, { data: 2, title: '提前2天(08:00)' }],
])('%j never rings and loses an old instant', (config, expected) => {
  // The empty config gets no old instant, since one key would make it count as a choice.
  const old = Object.keys(config).length > 0 ? { ...config, reminderDate: new Date(0) } : config;
  // Strict, so a `reminderDate` key that holds undefined fails too.
  expect(mergeReminderConfig(new Date(2024, 2, 10, 9), old)).toStrictEqual(expected);
});

test.each([
  [false, '不提醒 准时 提前5分钟 提前10分钟 提前30分钟 提前1小时 提前2小时 提前1天'],
  [
    true,
    '不提醒 当天(07:30) 提前1天(07:30) 提前2天(07:30) 提前3天(07:30) 提前4天(07:30) 提前5天(07:30) 提前6天(07:30) 提前7天(07:30)',
  ],
])('the choices of a task, whole day: %s', (isWhole, titles) => {
  const rows = getReminderDataSource(isWhole, '07:30');
  expect(rows.map(({ title }) => title).join(' ')).toBe(titles);
  expect(rows.at(-1)).toMatchObject(isWhole ? { type: 2, data: 7, time: '07:30' } : { type: 1, data: 1440 });
});
