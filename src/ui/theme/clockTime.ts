// Clock times as they are stored, "HH:MM", and as minutes after midnight.

const MINUTES_A_DAY = 24 * 60;

/** "7:05" reads as "07:05"; what is no clock time gives the fallback. */
export function normalizeHm(text: string | null | undefined, fallback: string): string {
  const found = /^(\d{1,2}):(\d{2})$/.exec(text?.trim() ?? '');
  const [hour = '', minute = ''] = found?.slice(1) ?? [];
  return found && Number(hour) < 24 && Number(minute) < 60 ? `${hour.padStart(2, '0')}:${minute}` : fallback;
}

export function hmToMinutes(text: string | null | undefined): number {
  const [hour = 0, minute = 0] = normalizeHm(text, '00:00').split(':').map(Number);
  return hour * 60 + minute;
}

/** Counts beyond a day, on either side, wrap around. */
export function minutesToHm(minutes: number): string {
  const ofDay = ((minutes % MINUTES_A_DAY) + MINUTES_A_DAY) % MINUTES_A_DAY;
  return [Math.floor(ofDay / 60), ofDay % 60].map((part) => String(part).padStart(2, '0')).join(':');
}

/** That time on the calendar day of `day`. */
export function hmToDate(text: string | null | undefined, day: Date = new Date()): Date {
  const date = new Date(day);
  date.setHours(0, hmToMinutes(text), 0, 0);
  return date;
}
