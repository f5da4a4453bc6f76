// How the day tabs, the week and the month follow a finger on a phone that is four times slower than this machine.
import type { Page } from '@playwright/test';
import { setTimeout as sleep } from 'node:timers/promises';
import { enterApp } from '../e2e/tools/enterApp.ts';
import { centreOf, Finger } from '../e2e/tools/touch.ts';
import { type Figure, median } from './Figure.ts';
import { openTestPage } from './tools/openTestPage.ts';
import { recordFrames, slowestFrames } from './tools/slowestFrames.ts';

/**
 * Fills the app with tasks and series, then goes through the days, the week and the month in this
 * order. Each view is swiped through many times, and its figure is the median of the longest
 * frames; the week and the month also have the first tap on their tab timed. Between these two, a
 * task is carried across the cards of the week several times. The processor is slowed only after
 * the filling, and the pauses keep preparation work out of the next figure.
 */
export const name = 'Days, weeks and months, 10,000 tasks and 200 series, processor slowed four times';

const TASKS = 10_000;
const SERIES = 200;
const SLOWER = 4;
const TURNS = 20;
const TURN = 500; // ms, until the pages rest
const CARRIES = 5;
const PAUSE = 1500; // ms, in which the next ones are prepared
const LONG_PRESS = 600; // ms
/** Below the head of a card, above the tab bar. */
const LEFT = { x: 60, y: 640 };
const RIGHT = { x: 340, y: 640 };

const tab = (page: Page, title: string) => page.getByRole('tab', { name: title, exact: true });

/** Milliseconds from a press on a tab until the frame after the one in which the first of its tasks shows. */
function firstTap([title, task]: readonly [string, string]): Promise<number> {
  const tabs = [...document.querySelectorAll<HTMLElement>('[role=tab]')];
  const start = performance.now();
  tabs.find((element) => element.textContent === title)!.click();
  return new Promise((resolve) => {
    const look = () => {
      // The timer is set inside a frame callback and normally fires once that frame is painted, so
      // the time includes the painting.
      if (document.querySelector(task)) setTimeout(() => resolve(performance.now() - start));
      else requestAnimationFrame(look);
    };
    requestAnimationFrame(look);
  });
}

export async function run(): Promise<Figure[]> {
  const phone = await openTestPage('app');
  const { page, server } = phone;
  const finger = await Finger.on(page);
  const turn = async (label: string, atMost: number): Promise<Figure> => {
    const longest: number[] = [];
    while (longest.length < TURNS) {
      // With 20 turns, numbers 0 to 9 swipe to the left and 10 to 19 to the right, as many back as
      // forth.
      const [from, to] = longest.length < TURNS / 2 ? [RIGHT, LEFT] : [LEFT, RIGHT];
      const frames = await recordFrames(page, async () => {
        await finger.swipe(from, to);
        await sleep(TURN);
      });
      // Takes the last frame for the longest, so this relies on recordFrames giving them in rising
      // order.
      longest.push(frames.at(-1)!);
      // Outside the recording on purpose: work done for the neighbouring pages must not count as a
      // frame of the turn.
      await sleep(PAUSE);
    }
    return { label: `the longest frame of a turn, ${label}`, value: median(longest), unit: 'ms', atMost };
  };
  try {
    await enterApp(page, server.url);
    await page.evaluate((count) => window.app.addManyTasks(count), TASKS);
    await page.evaluate((count) => {
      // The series begin 40 days ago, so they are already running in the days that are shown.
      const start = new Date(Date.now() - 40 * 86_400_000).toISOString().slice(0, 10);
      for (let index = 0; index < count; index++)
        window.app.addSeries(`周期 ${index}`, `${start} 08:00`, { repeat: 1 + (index % 5) });
    }, SERIES);
    await sleep(PAUSE);
    await phone.slowDown(SLOWER);
    const figures = [await turn('days', 34)];

    const week = await page.evaluate(firstTap, ['周', 'section [data-testid=task-row]'] as const);
    figures.push({ label: 'the first tap on "周"', value: week, unit: 'ms', atMost: 400 });
    await sleep(PAUSE);
    figures.push(await turn('weeks', 34));
    await tab(page, '周').tap();
    const carries: Figure[][] = [];
    while (carries.length < CARRIES) carries.push(await carry(page, finger));
    figures.push(...medians(carries));

    const month = await page.evaluate(firstTap, ['月', '[role=gridcell] ~ :nth-child(3)'] as const);
    figures.push({ label: 'the first tap on "月"', value: month, unit: 'ms', atMost: 400 });
    await sleep(PAUSE);
    figures.push(await turn('months', 50));
    return figures;
  } finally {
    await phone.close();
  }
}

/**
 * Figures are matched by their place, so each run must give the same ones in the same order.
 * Label, unit and limit come from the first run; values of 30, 50 and 40 become 40.
 */
const medians = (runs: readonly Figure[][]): Figure[] =>
  runs[0]!.map((figure, index) => ({ ...figure, value: median(runs.map((run) => run[index]!.value)) }));

/** A task over all days of the week, and into the last one. */
async function carry(page: Page, finger: Finger): Promise<Figure[]> {
  const cards = page.locator(':not([inert]) > div > section');
  const places = await Promise.all((await cards.all()).slice(0, 7).map(centreOf));
  await finger.down(places[0]!);
  // The finger rests on the first card until the press counts as a long one; moving earlier could
  // be taken for a swipe.
  await sleep(LONG_PRESS);
  // Watching starts only now, so changes from lifting the task aren't counted. The handle keeps
  // the counter in the page, where the observer goes on adding to it.
  const drawn = await page.evaluateHandle(() => {
    const count = { changes: 0 };
    new MutationObserver((changes) => (count.changes += changes.length)).observe(document.body, {
      childList: true,
      characterData: true,
      subtree: true,
    });
    return count;
  });
  let from = places[0]!;
  const frames = await slowestFrames(page, 'carrying a task over all days', async () => {
    // The first glide ends where it starts; the other six lead from card to card.
    for (const to of places) {
      await finger.glide(from, to);
      from = to;
    }
  });
  // Read before the finger lifts, because the drop itself changes rows.
  const rows = await drawn.evaluate(({ changes }) => changes);
  const dropped = await cards.nth(6).evaluateHandle((card) => {
    // Stays NaN if the card never changes, which can't be mistaken for a quick drop. The time
    // stamp of the event and performance.now() count from the same origin.
    const drop = { time: NaN };
    let released = NaN;
    // The task may stand there before the other listeners hear of the finger.
    addEventListener('pointerup', ({ timeStamp }) => (released = timeStamp), { capture: true, once: true });
    const changes = new MutationObserver(() => {
      changes.disconnect();
      requestAnimationFrame(() => setTimeout(() => (drop.time = performance.now() - released)));
    });
    changes.observe(card, { childList: true, characterData: true, subtree: true });
    return drop;
  });
  // Both the listener and the observer must be in place before this, or the drop would go
  // unmeasured.
  await finger.up();
  await sleep(PAUSE);
  return [
    frames,
    { label: 'rows drawn anew meanwhile', value: rows, unit: '', atMost: 0 },
    {
      label: 'until a dropped task stands in its new card',
      value: await dropped.evaluate(({ time }) => time),
      unit: 'ms',
      atMost: 100,
    },
  ];
}
