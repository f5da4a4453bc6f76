// Clock times that belong to another zone than the device's. Month grids ask for hundreds at once.
import { tzOffset } from '@date-fns/tz';
import { combineDate, isSameDay } from '#core/dates/day.ts';

const MILLISECONDS_PER_MINUTE = 60_000;
const MILLISECONDS_PER_DAY = 86_400_000;

/**
 * The instant on the local day at which the clocks of the zone show what they show at `clock`. One that would lie on the day
 * before or after keeps the local clock time instead, so that every day has its own.
 */
export function combineDateInZone(day: Date, clock: Date, zone: string | null): Date {
  const time = combineDate(day, clock);
  const minutes = zone ? minutesAhead(zone, clock) - minutesAhead(zone, time) : 0;
  // NaN for a zone that this device doesn't know.
  if (!minutes) return time;
  // What `combineDate` has moved on where the clocks here skip an hour.
  const skipped = minutesOfDay(time) - minutesOfDay(clock);
  const there = new Date(time.getTime() + (minutes - skipped) * MILLISECONDS_PER_MINUTE);
  return isSameDay(there, time) ? there : time;
}

const minutesOfDay = (date: Date) => date.getHours() * 60 + date.getMinutes();

/** How much later the clocks of the zone are than those here. */
const minutesAhead = (zone: string, date: Date) => offsetOf(zone, date) + date.getTimezoneOffset();

/** Zone offsets at the beginnings of days in UTC. They hold for good, and a lifetime of days fits in. */
const offsets = new Map<string, Map<number, number>>();

/** To ask for the offset takes fifty times as long as to remember it. */
function offsetOf(zone: string, date: Date): number {
  const day = Math.floor(date.getTime() / MILLISECONDS_PER_DAY);
  const offset = offsetAtDayStart(zone, day);
  return offset === offsetAtDayStart(zone, day + 1) ? offset : tzOffset(zone, date);
}

function offsetAtDayStart(zone: string, day: number): number {
  let known = offsets.get(zone);
  if (!known) offsets.set(zone, (known = new Map()));
  let offset = known.get(day);
  if (offset === undefined) known.set(day, (offset = tzOffset(zone, new Date(day * MILLISECONDS_PER_DAY))));
  return offset;
}
