// The type of the week and month views: one set of sizes for phones, a larger one for wide windows.
import { useWindowClass } from './useWindowClass.ts';

/** All in layout pixels: font sizes, except where a name or a note says otherwise. */
interface CalendarType {
  weekTitle: number;
  weekDate: number;
  weekTask: number;
  /** Height of a task row. */
  weekRow: number;
  weekAdd: number;
  /** The journal card: lines of the review, and in a roomy layout its text. `Line` is a line height. */
  tamselAi: number;
  tamselAiLine: number;
  tamselHero: number;
  tamselHeroLine: number;
  tamselMeta: number;
  monthWeekday: number;
  monthDate: number;
  monthLunar: number;
  monthTask: number;
  /** Height of the row with a day's number. */
  monthDateRow: number;
  monthHeart: number;
  /** Least and greatest height of a task's line. */
  monthTaskMin: number;
  monthTaskMax: number;
}

const NORMAL: CalendarType = {
  weekTitle: 14,
  weekDate: 12,
  weekTask: 12,
  weekRow: 24,
  weekAdd: 14,
  tamselAi: 12,
  tamselAiLine: 17,
  tamselHero: 13,
  tamselHeroLine: 20,
  tamselMeta: 11,
  monthWeekday: 14,
  monthDate: 12,
  monthLunar: 8,
  monthTask: 9,
  monthDateRow: 20,
  monthHeart: 8,
  monthTaskMin: 15,
  monthTaskMax: 22,
};

const WIDE: CalendarType = {
  weekTitle: 17,
  weekDate: 15,
  weekTask: 16,
  weekRow: 32,
  weekAdd: 18,
  tamselAi: 14,
  tamselAiLine: 21,
  tamselHero: 16,
  tamselHeroLine: 24,
  tamselMeta: 13,
  monthWeekday: 16,
  monthDate: 17,
  monthLunar: 12,
  monthTask: 13,
  monthDateRow: 28,
  monthHeart: 12,
  monthTaskMin: 18,
  monthTaskMax: 26,
};

export const useCalendarType = (): CalendarType => (useWindowClass().isWide ? WIDE : NORMAL);
