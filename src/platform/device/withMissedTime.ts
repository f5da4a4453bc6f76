// The text of a notification that comes late says when it was meant to come.
import type { TriggerNotification } from './Notifications.ts';

/** Milliseconds. Browsers delay the timers of hidden windows by up to a minute; that isn't worth a word. */
const TOLERANCE = 120_000;

const twoDigits = (number: number) => String(number).padStart(2, '0');

export function withMissedTime({ body, timestamp }: TriggerNotification, now: number): string {
  if (now - timestamp < TOLERANCE) return body;
  const time = new Date(timestamp);
  const day = `${twoDigits(time.getMonth() + 1)}月${twoDigits(time.getDate())}日`;
  return `${body}\n提醒时间：${day} ${twoDigits(time.getHours())}:${twoDigits(time.getMinutes())}`;
}
