// A day in the Chinese lunar calendar.
import { Solar } from 'lunar-typescript';
import { type DateInput, toDate } from './day.ts';

/** "正月初八"; in a leap month "闰六月初一". */
export function convertToLunar(date: DateInput): string {
  const day = toDate(date);
  const lunar = Solar.fromYmd(day.getFullYear(), day.getMonth() + 1, day.getDate()).getLunar();
  return `${lunar.getMonthInChinese()}月${lunar.getDayInChinese()}`;
}
