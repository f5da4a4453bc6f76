// A finger that presses whatever lies before it, some of it twice, and goes back now and then. The app must bear it, a double
// press may reach one control only, and no press may change a task that it doesn't point at.
// A long walk: PRESSES=2000 SEED=7 npx playwright test e2e/randomWalk.test.ts
import type { Page } from '@playwright/test';
import { Chance } from '../server/syncModel/Chance.ts';
import { enterApp } from './tools/enterApp.ts';
import { expect } from './test.ts';
import { testOnPage } from './tools/testOnPage.ts';

const test = testOnPage('app');

const PRESSES = Number(process.env.PRESSES ?? 50);
const SEED = Number(process.env.SEED ?? 1);
/** Milliseconds: a person takes that long, and a walk of `PRESSES` so much more. */
const LONGEST_PAUSE = 250;
const TIME_FOR_EACH = 1500;

const TITLES = ['浇花', '买菜', '交电费', '还书', '洗车', '写信', '修灯', '约牙医'];

/** What ends the account or its data, and what only the system can answer. */
const NOT_PRESSED = /注销|退出|登录|重置|重试|清除|不同意|拍照|扫码|相册/;
/** They write and delete at will, or lead out of the account. */
const NOT_OPENED = /Test|Demo|NotificationsPage|LoginPage|QrScannerPage/;
/** Means tasks that it doesn't name. */
const MEANS_OTHERS = /完成$|放弃|顺延|删除|确定|确认/;
/** Parts of a task that a sync changes. */
const BY_ITSELF = new Set(['syncInfo', 'updatedAt', 'serverUpdatedAt']);

/** Layout pixels. */
const WIDE = { width: 1100, height: 800 };

/** Milliseconds between the halves of a double press. On a busy machine they grow into two presses. */
const LONGEST_HALF = 200;
const LONGEST_DOUBLE = 300;

const CONTROLS = 'button, a, input, textarea, [data-day], [tabindex="0"]';

declare global {
  interface Window {
    /** What presses have reached since that was last asked for. */
    reached: { name: string; time: number }[];
  }
}

function noteReached(controls: string): void {
  window.reached = [];
  addEventListener(
    'click',
    ({ target, timeStamp }) => {
      const control = (target as Element).closest<HTMLElement>(controls);
      // Its name as the user saw it: the press may make another control of it.
      if (control) window.reached.push({ name: control.ariaLabel ?? control.textContent, time: timeStamp });
    },
    { capture: true },
  );
}

/** The names of several controls that one press has reached. That of "back" may stand in the same place on the next page. */
const findMixedUp = (page: Page): Promise<string[]> =>
  page.evaluate((longest) => {
    const [first, ...others] = window.reached.splice(0);
    const second = others.find(({ name, time }) => name !== first!.name && time - first!.time < longest);
    return second ? [first!.name, second.name] : [];
  }, LONGEST_DOUBLE);

interface Target {
  name: string;
  x: number;
  y: number;
}

/** What a finger could press now. */
const findTargets = (page: Page): Promise<Target[]> =>
  page.evaluate(
    (controls) =>
      [...document.querySelectorAll<HTMLElement>(controls)].flatMap((control) => {
        const { x, y, width, height } = control.getBoundingClientRect();
        const middle = { x: x + width / 2, y: y + height / 2 };
        const touched = document.elementFromPoint(middle.x, middle.y);
        const name = control.ariaLabel ?? control.textContent;
        return touched?.closest(controls) === control ? { name, ...middle } : [];
      }),
    CONTROLS,
  );

/** What the user can read: a press there may be about it. */
const readSight = (page: Page): Promise<string> =>
  page.evaluate(() => {
    const fields = [...document.querySelectorAll<HTMLInputElement>('input, textarea')];
    return [document.body.innerText, ...fields.map(({ value }) => value)].join('\n');
  });

test('whatever is pressed, the app goes on, and no task changes that was not meant', async ({
  page,
  finger,
}) => {
  test.setTimeout(60_000 + PRESSES * TIME_FOR_EACH);
  const chance = new Chance(SEED);
  await enterApp(page);
  await page.evaluate(noteReached, CONTROLS);
  page.on('popup', (popup) => void popup.close());
  const ids = await page.evaluate((titles) => {
    const today = new Date().toLocaleDateString('sv');
    window.app.addDiaries({ day: today, content: '晴' });
    window.app.addList('采购', window.app.addList('家里的事'));
    return titles.map((title, place) =>
      place % 3 === 0
        ? window.app.addSeries(title, today, { repeat: 1 })[0]
        : window.app.addTask(title, place % 2 ? today : null, {
            subTasks: [window.app.checkItem(`先${title}`)],
          }),
    );
  }, TITLES);
  const readTasks = () =>
    page.evaluate(
      (all) =>
        all.map((id) => {
          const parts = Object.entries(window.app.read(id) ?? {});
          return Object.fromEntries(parts.map(([part, value]) => [part, JSON.stringify(value)]));
        }),
      ids,
    );
  const pages = await page.evaluate(() => window.app.pages);
  const way: string[] = [];

  const press = async () => {
    const targets = (await findTargets(page)).filter(({ name }) => !NOT_PRESSED.test(name));
    if (targets.length === 0) return;
    const target = chance.pick(targets);
    const isDouble = chance.happens(0.3);
    way.push(`${isDouble ? 'twice' : 'once'} "${target.name}"`);
    const before = await readTasks();
    const sight = await readSight(page);
    await Promise.all([finger.down(target), finger.up()]);
    if (isDouble) {
      await page.waitForTimeout(chance.below(LONGEST_HALF));
      await Promise.all([finger.down(target), finger.up()]);
    }
    if (MEANS_OTHERS.test(target.name)) return;
    const after = await readTasks();
    const changed = TITLES.flatMap((title, place) => {
      const [old, now] = [before[place]!, after[place]!];
      const isMeant = (part: string) => (part === 'status' ? target.name : sight).includes(title);
      return Object.keys({ ...old, ...now })
        .filter((part) => old[part] !== now[part] && !BY_ITSELF.has(part) && !isMeant(part))
        .map((part) => `${title}: ${part} ${old[part]} → ${now[part]}`);
    });
    expect(changed, way.slice(-9).join('\n')).toEqual([]);
  };
  // One after the other: that is what makes it a walk.
  for (let step = 0; step < PRESSES; step++) {
    // As a phone that is unfolded.
    if (step === Math.floor(PRESSES / 2)) await page.setViewportSize(WIDE);
    if (chance.happens(0.02)) {
      const day = chance.pick([0, 1, 6] as const);
      way.push(`weeks start on ${day}`);
      await page.evaluate((weekStartDay) => window.app.startWeekOn(weekStartDay), day);
    } else if (chance.happens(0.08)) {
      const name = chance.pick(pages.filter((other) => !NOT_OPENED.test(other)));
      way.push(`page ${name}`);
      // Not under a sheet: the task that it is about would go out of sight.
      await page.evaluate((route) => {
        if (!document.getElementById('root')!.inert) window.app.openPage(route);
      }, name);
    } else if (chance.happens(0.2)) {
      way.push('back');
      // The first page leads out of the app.
      await page.evaluate(() => history.state && history.back());
    } else await press();
    await page.waitForTimeout(chance.below(LONGEST_PAUSE));
    expect(await findMixedUp(page), way.slice(-9).join('\n')).toEqual([]);
    await expect(page.getByText('应用出错了'), way.slice(-9).join('\n')).toHaveCount(0);
  }
});
