// The engine that iPhones have, in a version that fits no field to its text yet.
import { expect } from './test.ts';
import { testOnPage } from './tools/testOnPage.ts';
import { WebKit } from './tools/WebKit.ts';

const test = testOnPage('app');

declare global {
  interface Window {
    faults: string[];
  }
}

const untilTrue = (name: string, ask: () => Promise<boolean>) =>
  expect.poll(ask, { message: name, intervals: [50] }).toBe(true);

test('every page opens in WebKit, and shows all of a long text', async ({ server }) => {
  test.skip(!WebKit.isInstalled, 'Debian has it: webkit2gtk-driver and xvfb');
  test.slow();
  const webKit = new WebKit();
  const shows = (text: string) =>
    untilTrue(text, () => webKit.run((wanted) => document.body.innerText.includes(wanted), text));
  /** The page in front rests, with something on it. */
  const rests = (name: string) =>
    untilTrue(name, () =>
      webKit.run(() => {
        const front = [...document.querySelectorAll<HTMLElement>('[data-phase]:not([inert])')].at(-1);
        return front?.dataset.phase === 'resting' && front.childElementCount > 0;
      }),
    );
  try {
    await webKit.open(server.url);
    await shows('同意并继续');
    await webKit.run(() => {
      window.faults = [];
      addEventListener('error', ({ error, message }) => error && window.faults.push(message));
      addEventListener('unhandledrejection', ({ reason }) => window.faults.push(String(reason)));
      const buttons = [...document.querySelectorAll('button')];
      buttons.find(({ textContent }) => textContent === '同意并继续')!.click();
    });
    await shows('日程');
    for (const name of await webKit.run(() => window.app.pages)) {
      await webKit.run((route) => window.app.openPage(route), name);
      await rests(name);
      await webKit.run(() => window.app.openPage('HomeTab'));
    }
    expect(await webKit.run(() => window.faults)).toEqual([]);

    await webKit.run(() => {
      const [subTask, text] = [window.app.checkItem('一步一步来，'.repeat(20)), '很长的一段话，'.repeat(20)];
      const id = window.app.addTask('洗照片', null, { detail: text, subTasks: [subTask] });
      window.app.openTaskDetail(id);
    });
    await shows('洗照片');
    await rests('task');
    const cutTexts = await webKit.run(() =>
      [...document.querySelectorAll('textarea')]
        .filter((field) => field.scrollHeight > field.clientHeight)
        .map((field) => field.value),
    );
    expect(cutTexts).toEqual([]);
  } finally {
    await webKit.stop();
  }
});
