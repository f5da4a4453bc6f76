// How the four quadrants follow a finger on a phone that is four times slower than this machine.
import { setTimeout as sleep } from 'node:timers/promises';
import { enterApp, pullDrawer } from '../e2e/tools/enterApp.ts';
import { Finger } from '../e2e/tools/touch.ts';
import { type Figure, median } from './Figure.ts';
import { countRenders } from './tools/countRenders.ts';
import { openTestPage } from './tools/openTestPage.ts';
import { recordFrames, slowestFrames } from './tools/slowestFrames.ts';

export const name = 'Quadrants, 10,000 tasks, 300 of them in one, processor slowed four times';

const TASKS = 10_000;
const IN_ONE_QUADRANT = 300;
const SLOWER = 4;
const LONG_PRESS = 700; // ms
const TURNS = 20;
/** Milliseconds until a turn rests and the quadrants show another day. */
const REST = 1200;

/** Around the middle of each quadrant, away from the edges where a list scrolls. */
const MIDDLES = [
  { x: 290, y: 560 },
  { x: 100, y: 560 },
  { x: 100, y: 230 },
  { x: 290, y: 230 },
];

/** Milliseconds from the press on a mode until the frame after the one that shows its tasks. */
function chooseMode(title: string): Promise<number> {
  const item = [...document.querySelectorAll('button')].findLast(({ textContent }) => textContent === title)!;
  const start = performance.now();
  return new Promise((resolve) => {
    const changes = new MutationObserver(() => {
      changes.disconnect();
      requestAnimationFrame(() => setTimeout(() => resolve(performance.now() - start)));
    });
    const quadrants = document.querySelector('section[aria-label]')!.parentElement!;
    changes.observe(quadrants, { childList: true, subtree: true, characterData: true });
    item.click();
  });
}

export async function run(): Promise<Figure[]> {
  const phone = await openTestPage('app');
  const { page, server } = phone;
  const press = async (name: string | RegExp) => {
    await page.getByRole('button', { name, exact: true }).tap();
    await sleep(REST);
  };
  /** The longest frame of each turn by finger, the other quadrants that it brings included. */
  const turn = async (label: string, y: number): Promise<Figure> => {
    const longest: number[] = [];
    for (let count = 0; count < TURNS; count += 1) {
      const finger = await Finger.on(page);
      // There, and every other time back.
      const [from, to] = count % 2 === 0 ? ([320, 60] as const) : ([60, 320] as const);
      const frames = await recordFrames(page, async () => {
        await finger.swipe({ x: from, y }, { x: to, y });
        await sleep(REST);
      });
      longest.push(frames.at(-1)!);
    }
    return { label, value: median(longest), unit: 'ms', atMost: 34 };
  };
  try {
    const finger = await Finger.on(page);
    const renders = await countRenders(page);
    await enterApp(page, server.url);
    await page.evaluate(
      async ([all, inOne]) => {
        await window.app.addManyTasks(all! - inOne!);
        await window.app.addManyTasks(inOne!, 1);
      },
      [TASKS, IN_ONE_QUADRANT],
    );
    await pullDrawer(finger);
    await press('四象限');
    await phone.slowDown(SLOWER);

    const figures: Figure[] = [];
    await finger.down(MIDDLES[0]!);
    await sleep(LONG_PRESS);
    const before = await renders();
    figures.push(
      await slowestFrames(page, 'carrying a task over all quadrants', async () => {
        for (let round = 0; round < 3; round += 1) {
          for (const [index, from] of MIDDLES.entries())
            await finger.glide(from, MIDDLES[(index + 1) % 4]!, 400);
        }
      }),
    );
    figures.push({ label: 'renders meanwhile', value: (await renders()) - before, unit: '', atMost: 0 });
    await finger.cancel();

    const switches: number[] = [];
    for (const title of ['本周', '今日', '日历', '本周', '日历']) {
      await press('更多');
      switches.push(await page.evaluate(chooseMode, title));
      await sleep(REST);
    }
    figures.push({
      label: 'showing other days, the slowest of five',
      value: Math.max(...switches),
      unit: 'ms',
      atMost: 200,
    });

    figures.push(await turn('turning the week', 100));
    await press(/^\d{4}-\d\d/);
    figures.push(await turn('turning the month', 250));
    return figures;
  } finally {
    await phone.close();
  }
}
