// Which titles drift over the screen while the review is awaited, and their ways.
import { shorten } from '#core/texts.ts';
import type { FilmItem } from '#journal/review/buildWeekFilmItems.ts';

const MOST_TITLES = 16;
const LONGEST_TITLE = 14;
const DEFAULT_TITLES = ['这一周的点点滴滴', '完成的事', '记录的心情', '走过的路'];

/** Each series once. More than there is room for are taken evenly from the whole week. */
export function chooseTitles(items: readonly FilmItem[]): string[] {
  const seen = new Set<string>();
  const titles = items.flatMap((item) => {
    const series = item.type === 'task' ? item.recurringTaskId : null;
    if (item.title === '' || (series !== null && seen.has(series))) return [];
    if (series !== null) seen.add(series);
    return [item.title];
  });
  if (titles.length === 0) return DEFAULT_TITLES;
  const count = Math.min(titles.length, MOST_TITLES);
  return Array.from({ length: count }, (_, i) =>
    shorten(titles[Math.floor((i * titles.length) / count)]!, LONGEST_TITLE),
  );
}

interface Drift {
  /** The part of the way that lies behind it at the start. */
  offset: number;
  /** For `Element.animate`, once around. */
  frames: { transform: string; opacity: number }[];
}

interface Place {
  /** Of `count` titles. */
  index: number;
  count: number;
  characters: number;
  width: number;
  height: number;
}

const EDGE = 16;
const SWAY = 7;
/** Between them the browser draws straight lines. */
const STEPS = 50;
/** Parts of the way on which a title appears, and after which it fades. */
const APPEARED = 0.22;
const FADING = 0.72;

const visibilityAt = (way: number): number => Math.min(way / APPEARED, 1, (1 - way) / (1 - FADING));

/** From 0 to 1, always the same for the same place. */
function chanceOf(index: number): number {
  const value = Math.sin((index + 1) * 12.9898) * 43758.5453;
  const fraction = value % 1;
  return fraction < 0 ? fraction + 1 : fraction;
}

export const titleSize = (index: number): number => 13 + (index % 3) * 1.5;

export function driftOf({ index, count, characters, width, height }: Place): Drift {
  const chance = chanceOf(index);
  const textWidth = characters * titleSize(index);
  const wanted = width / 2 + (chance - 0.5) * width * 0.62 - textWidth / 2;
  const x = Math.max(EDGE, Math.min(wanted, width - textWidth - EDGE));
  const from = height * (0.82 + 0.1 * chance);
  const to = height * (0.16 - 0.06 * chance);
  const offset = index / count;
  const peak = 0.24 + 0.2 * chance;
  return {
    offset,
    frames: Array.from({ length: STEPS + 1 }, (_, step) => {
      const way = step / STEPS;
      const sway = SWAY * Math.sin(2 * Math.PI * (way + offset));
      const y = from + (to - from) * way;
      return {
        transform: `translate(${(x + sway).toFixed(2)}px, ${y.toFixed(2)}px)`,
        opacity: peak * visibilityAt(way),
      };
    }),
  };
}
