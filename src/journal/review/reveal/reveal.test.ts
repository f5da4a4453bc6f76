/*
 * Checks the choice of titles, their ways over the screen and the order of the reveal, all without
 * a browser. The timeline gets a clock made by `playTimeline`, which moves only when a test calls
 * `runUntil`. Taps, settles and phase changes go into one list with their times, so a test
 * compares a whole run at once.
 */
import { expect, test } from 'vitest';
import type { FilmItem } from '#journal/review/buildWeekFilmItems.ts';
import { chooseTitles, driftOf } from './driftingTitles.ts';
import { DEFAULT_REVEAL_DURATIONS, RevealTimeline } from './RevealTimeline.ts';

const task = (title: string, recurringTaskId: string | null = null): FilmItem => ({
  type: 'task',
  title,
  completed: false,
  status: 1,
  recurringTaskId,
});

test('the titles of a week: each series once, sixteen at most, none cut within an emoji', () => {
  expect(chooseTitles([])).toHaveLength(4);
  const week = [
    task('跑步', 'a'),
    task('跑步', 'a'),
    task('看牙'),
    task('看牙'),
    { type: 'diary' as const, title: '' },
  ];
  // Only a series is reduced to one title. The two tasks without a series both stay, though they
  // read the same, and the diary without a title is left out.
  expect(chooseTitles(week)).toEqual(['跑步', '看牙', '看牙']);
  const many = chooseTitles(Array.from({ length: 40 }, (_, i) => task(`${i}`)));
  // Place i takes title floor(i * 40 / 16): place 1 gives 2, and place 15 gives 37.
  expect([many.length, many[1], many.at(-1)]).toEqual([16, '2', '37']);
  // The balloon takes two UTF-16 units. It has to go as a whole, not leave half of itself before
  // the ellipsis.
  expect(chooseTitles([task(`${'字'.repeat(13)}🎈气球`)])).toEqual([`${'字'.repeat(13)}…`]);
});

test('a title stays within the window', () => {
  const ways = Array.from({ length: 16 }, (_, index) =>
    driftOf({ index, count: 16, characters: 15, width: 390, height: 844 }),
  );
  // "translate(" is ten characters long, and `parseFloat` stops at "px", which leaves the x value.
  const lefts = ways.flatMap(({ frames }) => frames.map(({ transform }) => parseFloat(transform.slice(10))));
  // The edge of 16 less the sway of 7 leaves at least 9.
  expect(Math.min(...lefts)).toBeGreaterThan(0);
  expect(Math.max(...lefts)).toBeLessThan(390 - 15 * 13);
});

function playTimeline() {
  let now = 0;
  let timers: { at: number; callback: () => void }[] = [];
  const told: [number, string][] = [];
  const timeline = new RevealTimeline({
    clock: {
      now: () => now,
      after(milliseconds, callback) {
        const timer = { at: now + milliseconds, callback };
        timers.push(timer);
        return () => void (timers = timers.filter((other) => other !== timer));
      },
    },
    durations: DEFAULT_REVEAL_DURATIONS,
    onTap: () => told.push([now, 'tap']),
    onSettle: () => told.push([now, 'settle']),
  });
  const runUntil = (time: number) => {
    for (;;) {
      // The sort is stable, so timers for the same moment run in the order in which they were set.
      const [next] = timers.toSorted((a, b) => a.at - b.at);
      if (!next || next.at > time) break;
      timers = timers.filter((timer) => timer !== next);
      // The time moves before the callback runs, because timers set inside it count from this
      // moment.
      now = next.at;
      const { phase } = timeline;
      next.callback();
      // Noted after the callback, so a tap from the same callback stands before its phase.
      if (timeline.phase !== phase) told.push([now, `phase ${timeline.phase}`]);
    }
    now = time;
  };
  return { timeline, told, runUntil, tell: (text: string) => told.push([now, text]) };
}

test('a replay settles after its time, counts, and tells the summary', () => {
  const { timeline, told, runUntil } = playTimeline();
  // The zero has no roll and taps first, at 320 + 200 ms after the counters come. The 12 has two
  // digits and needs 90 + 1100.
  timeline.settle([12, 0, 3]);
  runUntil(20_000);
  expect(told).toEqual([
    [4200, 'tap'],
    [4200, 'settle'],
    [4980, 'phase 1'],
    [4980 + 320 + 200, 'tap'],
    [4980 + 90 + 1100, 'tap'],
    [4980 + 640 + 1100, 'tap'],
    [7380, 'tap'],
    [7380, 'phase 2'],
  ]);
});

test('a review that was awaited longer plays at once; a closed reveal does nothing more but share', () => {
  const { timeline, told, runUntil, tell } = playTimeline();
  runUntil(10_000);
  // The least time is long over, so the wait is zero. The second call must change nothing.
  timeline.settle([1, 1, 1]);
  timeline.settle([1, 1, 1]);
  runUntil(10_100);
  expect(told).toEqual([
    [10_000, 'tap'],
    [10_000, 'settle'],
  ]);
  // Called at 10,100, before the counters are due at 10,780. Closing cancels them, so only the two
  // callbacks follow, after 80 and 200 ms.
  timeline.share(
    () => tell('closed'),
    () => tell('shared'),
  );
  runUntil(30_000);
  expect(told.slice(2)).toEqual([
    [10_180, 'closed'],
    [10_300, 'shared'],
  ]);
});
