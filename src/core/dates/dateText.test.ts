/*
 * Pins the wording of dates, weeks and lunar days. The clock stands at local noon on Friday 7
 * March 2025, because formatTime and getWeekTitle compare their date with today.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { convertToLunar } from './convertToLunar.ts';
import {
  formatTime,
  formatTimeYMD2,
  formatWeekDay,
  getCurrentWeekFormat,
  getDeadline,
  getWeekTitle,
  getYMDHM,
} from './dateText.ts';
import { endOfDay } from './day.ts';

beforeEach(() => {
  vi.useFakeTimers({ now: new Date('2025-03-07T12:00') });
});
afterEach(() => {
  vi.useRealTimers();
});

// The rows call the functions while the tests are collected, before beforeEach has set the clock,
// so a text that depends on today can't stand here.
test.each([
  [getYMDHM(new Date('2025-03-07T09:05')), '2025-03-07 09:05'],
  [formatTimeYMD2('2025-03-07'), '2025.03.07'],
  [getDeadline('2025-06-30'), '2025.06.30'],
  [getDeadline(null), '永不结束'],
  [formatWeekDay(5), '周五'],
  [getCurrentWeekFormat('2025-03-07'), '03.03~03.09'],
  [convertToLunar('2025-02-05'), '正月初八'],
  [convertToLunar(endOfDay('2025-07-25')), '闰六月初一'],
])('%s', (text, expected) => {
  expect(text).toBe(expected);
});

test.each([
  ['2025-03-07T09:05', false, '03月07日 09:05'],
  ['2025-03-07T23:59', true, '03月07日'],
  ['2024-03-07T09:05', false, '2024年03月07日 09:05'],
  [null, true, ''],
])('the time %s, whole day %s, is "%s"', (time, isWhole, text) => {
  expect(formatTime(time, isWhole)).toBe(text);
});

// With weeks from Monday, Sunday the 9th is still this week. The 17th is two weeks off and has no
// relative name, so it gets its number. 29 December opens the week that holds 4 January, hence
// week 1.
test.each([
  ['2025-03-09', true, '本周', true],
  ['2025-03-10', true, '下周', false],
  ['2025-03-02', true, '上周', false],
  ['2025-03-07', false, '第10周', true],
  ['2025-03-17', true, '第12周', false],
  ['2025-12-29', true, '第1周', false],
])('the week of %s, relative %s, is %s', (date, isRelative, title, isCurrent) => {
  expect(getWeekTitle(date, isRelative)).toEqual({ title, isCurrent });
});
