// How soon a long list can be edited as a whole on a phone that is four times slower than this machine.
import { enterApp, openInbox } from '../e2e/tools/enterApp.ts';
import type { Figure } from './Figure.ts';
import { median } from './Figure.ts';
import { openTestPage } from './tools/openTestPage.ts';

export const name = 'Batch editing, 2,000 tasks, processor slowed four times';

const TASKS = 2000;
const SLOWER = 4;
const ROUNDS = 5;

/** Milliseconds from a press on the button to the frame in which the text can be read. */
const timeUntilRead = async (
  { page }: Awaited<ReturnType<typeof openTestPage>>,
  label: string,
  text: string,
) =>
  page.evaluate(
    ([pressed, awaited]) =>
      new Promise<number>((resolve) => {
        const button = [...document.querySelectorAll('button')].findLast((one) =>
          one.innerText.startsWith(pressed),
        );
        const start = performance.now();
        button!.click();
        const look = () => {
          if (document.body.innerText.includes(awaited)) resolve(performance.now() - start);
          else requestAnimationFrame(look);
        };
        requestAnimationFrame(look);
      }),
    [label, text] as const,
  );

export async function run(): Promise<Figure[]> {
  const phone = await openTestPage('app');
  const { page, server } = phone;
  try {
    await enterApp(page, server.url);
    await openInbox(page);
    await page.evaluate((count) => window.app.addManyTasks(count), TASKS);
    const opened: number[] = [];
    const ticked: number[] = [];
    for (let round = 0; round <= ROUNDS; round += 1) {
      await phone.slowDown(1);
      await page.getByRole('button', { name: '更多', exact: true }).tap();
      await page.getByRole('button', { name: '批量编辑' }).waitFor();
      await phone.slowDown(SLOWER);
      opened.push(await timeUntilRead(phone, '批量编辑', '全选(0)'));
      ticked.push(await timeUntilRead(phone, '全选(0)', `取消全选(${TASKS})`));
      await page.evaluate(() => history.back());
      await page.getByRole('tab', { name: '首页' }).waitFor();
      await page.getByRole('heading', { name: '批量编辑' }).waitFor({ state: 'detached' });
    }
    // The first time, the code of the page has to be fetched.
    return [
      { label: 'until the page shows', value: median(opened.slice(1)), unit: 'ms', atMost: 300 },
      { label: 'until all are ticked', value: median(ticked.slice(1)), unit: 'ms', atMost: 100 },
    ];
  } finally {
    await phone.close();
  }
}
