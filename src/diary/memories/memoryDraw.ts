// Which of the older pages comes back: by chance, but rather one of this day in another year, of a special day, or one that was
// not seen for long. Each tells why it came.
import { addMonths } from 'date-fns/addMonths';
import { addYears } from 'date-fns/addYears';
import { differenceInCalendarMonths } from 'date-fns/differenceInCalendarMonths';
import { dateFromDateOnly, dayNumber, startOfDay } from '#core/dates/day.ts';
import type { Diary } from '#core/schema/Diary.ts';
import { dayOf } from '#diary/diaryEntries.ts';
import type { ShownMap } from './shownMap.ts';

/** What the draw knows of a page. */
export interface MemorySource {
  id: string;
  /** Midnight of its day. */
  date: Date;
  content: string;
  imageCount: number;
}

export interface MemoryTip {
  label: string;
}

export interface WeightedMemory {
  id: string;
  /** 1 to 13. */
  weight: number;
  tip: MemoryTip | null;
}

interface WeightContext {
  now: Date;
  avgContentLength: number;
  firstDiaryDate: Date | null;
  lastShownMap: ShownMap;
}

export const toMemorySource = (diary: Diary): MemorySource => ({
  id: diary._id,
  date: dateFromDateOnly(dayOf(diary)),
  content: diary.content,
  imageCount: diary.images.length,
});

export function buildWeightContext(
  sources: readonly MemorySource[],
  lastShownMap: ShownMap,
  now = new Date(),
): WeightContext {
  let first: Date | null = null;
  let length = 0;
  for (const { date, content } of sources) {
    length += content.length;
    if (!first || date < first) first = date;
  }
  return { now, avgContentLength: length / (sources.length || 1), firstDiaryDate: first, lastShownMap };
}

/** How likely a page comes, beside the others. The first reason that holds counts. */
export function calcMemoryWeight(source: MemorySource, context: WeightContext): WeightedMemory {
  const daysSinceShown = countDaysSinceShown(source.id, context);
  const today = startOfDay(context.now);
  const reason =
    yearsAgo(source, today) ??
    milestone(source, context) ??
    monthsAgo(source, today) ??
    longUnseen(source, today, daysSinceShown) ??
    richInPhotos(source) ??
    longText(source, context);
  const freshness = daysSinceShown === null ? 4 : daysSinceShown > 30 ? 2 : 0;
  return {
    id: source.id,
    weight: (reason?.weight ?? 1) + freshness,
    tip: reason ? { label: reason.label } : null,
  };
}

const MILLISECONDS_PER_DAY = 86_400_000;

/** null: never. */
function countDaysSinceShown(id: string, { lastShownMap, now }: WeightContext): number | null {
  const shownAt = lastShownMap[id];
  return shownAt === undefined ? null : Math.floor((now.getTime() - shownAt) / MILLISECONDS_PER_DAY);
}

interface Reason {
  weight: number;
  label: string;
}

const daysBetween = (from: Date, to: Date): number => dayNumber(to) - dayNumber(from);

function yearsAgo({ date }: MemorySource, today: Date): Reason | null {
  const years = today.getFullYear() - date.getFullYear();
  const isNear = Math.abs(daysBetween(addYears(date, years), today)) <= 3;
  return years >= 1 && isNear ? { weight: 9, label: `${years} 年前的今天` } : null;
}

/** Days since the first page. */
const MILESTONES = new Set([100, 200, 365, 500, 730, 1000, 1500, 2000, 3000, 5000]);

function milestone({ date }: MemorySource, { firstDiaryDate }: WeightContext): Reason | null {
  const day = firstDiaryDate ? daysBetween(firstDiaryDate, date) : 0;
  return MILESTONES.has(day) ? { weight: 7, label: `这是你记录的第 ${day} 天` } : null;
}

function monthsAgo({ date }: MemorySource, today: Date): Reason | null {
  const calendarMonths = differenceInCalendarMonths(today, date);
  const months = addMonths(date, calendarMonths) > today ? calendarMonths - 1 : calendarMonths;
  const isNear = daysBetween(addMonths(date, months), today) <= 2;
  return months >= 1 && months % 12 !== 0 && isNear ? { weight: 6, label: `${months} 个月前的今天` } : null;
}

const LONG_AGO = 90; // days

function longUnseen({ date }: MemorySource, today: Date, daysSinceShown: number | null): Reason | null {
  if (daysBetween(date, today) < LONG_AGO) return null;
  if (daysSinceShown === null) return { weight: 1, label: '翻到一篇更早的日记' };
  return daysSinceShown > LONG_AGO ? { weight: 1, label: '很久没翻到这篇了' } : null;
}

const richInPhotos = ({ imageCount }: MemorySource): Reason | null =>
  imageCount >= 3 ? { weight: 4, label: `有 ${imageCount} 张照片的回忆` } : null;

const longText = ({ content }: MemorySource, { avgContentLength }: WeightContext): Reason | null =>
  avgContentLength > 0 && content.length >= 2 * avgContentLength
    ? { weight: 4, label: '那天你写了很多' }
    : null;

/** `exceptId` is left out, unless it is the only one. `random` gives a number from 0 up to 1. */
export function pickWeightedRandom(
  sources: readonly MemorySource[],
  context: WeightContext,
  exceptId?: string | null,
  random: () => number = Math.random,
): WeightedMemory | null {
  const others = sources.length > 1 ? sources.filter(({ id }) => id !== exceptId) : sources;
  const weighted = others.map((source) => calcMemoryWeight(source, context));
  let rest = random() * weighted.reduce((sum, { weight }) => sum + weight, 0);
  const picked = weighted.find(({ weight }) => {
    rest -= weight;
    return rest <= 0;
  });
  return picked ?? weighted.at(-1) ?? null;
}
