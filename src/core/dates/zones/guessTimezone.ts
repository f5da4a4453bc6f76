// Records from before the day texts hold a day's midnight, or its end, in the zone that the device then had.
// The zone is guessed back from the instant alone, so that the day can be written as a text.
import { getDeviceTimezone } from '#core/dates/day.ts';
import { AppLogger } from '#core/diagnostics/Logger.ts';

/** By UTC offset in hours, east positive. */
const ZONES = new Map([
  [14, 'Pacific/Kiritimati'],
  [13.75, 'Pacific/Chatham'],
  [13, 'Pacific/Tongatapu'],
  [12.75, 'Pacific/Chatham'],
  [12, 'Pacific/Tarawa'],
  [11, 'Pacific/Pohnpei'],
  [10.5, 'Australia/Darwin'],
  [10, 'Pacific/Port_Moresby'],
  [9.5, 'Australia/Darwin'],
  [9, 'Asia/Tokyo'],
  [8, 'Asia/Shanghai'],
  [7, 'Asia/Bangkok'],
  [6.5, 'Asia/Yangon'],
  [6, 'Asia/Dhaka'],
  [5.75, 'Asia/Kathmandu'],
  [5.5, 'Asia/Calcutta'],
  [5, 'Asia/Karachi'],
  [4.5, 'Asia/Kabul'],
  [4, 'Asia/Dubai'],
  [3.5, 'Asia/Tehran'],
  [3, 'Asia/Qatar'],
  [2, 'Africa/Johannesburg'],
  [1, 'Africa/Lagos'],
  [0, 'Africa/Abidjan'],
  [-1, 'Atlantic/Cape_Verde'],
  [-2, 'Atlantic/South_Georgia'],
  [-3, 'America/Cayenne'],
  [-3.5, 'America/St_Johns'],
  [-4, 'America/Boa_Vista'],
  [-5, 'America/Panama'],
  [-6, 'America/Costa_Rica'],
  [-7, 'America/Phoenix'],
  [-8, 'Pacific/Pitcairn'],
  [-9, 'Pacific/Gambier'],
  [-9.5, 'Pacific/Marquesas'],
  [-10, 'Pacific/Honolulu'],
  [-11, 'Pacific/Midway'],
  [-12, 'Pacific/Midway'],
]);

/** For an instant stored as the local midnight of a day. */
export function guessTimezoneFromDayStart(date: Date): string {
  const minutes = date.getUTCMinutes();
  const seconds = date.getUTCSeconds();
  const milliseconds = date.getUTCMilliseconds();
  if (minutes % 15 !== 0 || seconds !== 0 || milliseconds !== 0) {
    AppLogger.warn(
      `[timezoneUtils] guessTimezoneFromDayStart: 输入不是标准的开始时间 ${date.toISOString()} (分=${minutes}, 秒=${seconds}, 毫秒=${milliseconds})，使用设备时区`,
    );
    return getDeviceTimezone();
  }
  const midnight = date.getUTCHours() + minutes / 60;
  return zoneWithMidnightAt(midnight, midnight >= 10 && midnight < 12);
}

/** For an instant stored as the local end of a day, 23:59 with any seconds. */
export function guessTimezoneFromWholeDay(date: Date): string {
  const hours = date.getUTCHours();
  const minutes = date.getUTCMinutes();
  const midnight = hours + (minutes + 1) / 60;
  return zoneWithMidnightAt(midnight, minutes === 59 && hours >= 9 && hours < 12);
}

/** A midnight at 10:00 UTC is either UTC-10 or UTC+14: then the side on which the device lies now decides. */
function zoneWithMidnightAt(utcHours: number, couldBeEither: boolean): string {
  const isEast = couldBeEither ? new Date().getTimezoneOffset() < 0 : utcHours >= 12;
  const offset = isEast ? 24 - utcHours : -utcHours;
  return ZONES.get(Math.round(offset * 4) / 4) ?? getDeviceTimezone();
}
