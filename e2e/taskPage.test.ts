// A task on its own page, under a finger: what is typed is kept, and the page follows whatever happens to the task.
import type { Page } from '@playwright/test';
import { enterApp, goBack, openInbox } from './tools/enterApp.ts';
import { choose, fourColours } from './tools/photos.ts';
import { testOnPage } from './tools/testOnPage.ts';
import { pauseBetweenPresses } from './tools/touch.ts';
import { expect } from './test.ts';

const test = testOnPage('app');

const TODAY = '2025-03-07';

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true });
const note = (page: Page) => page.getByPlaceholder('这里输入描述...');
const newSubTask = (page: Page) => page.getByPlaceholder('添加子任务');
const subTasks = (page: Page) => page.getByRole('textbox', { name: '子任务', exact: true });
const progress = (page: Page) => page.getByRole('progressbar', { name: '上传中' });
const open = (page: Page, id: string) => page.evaluate((taskId) => window.app.openTaskDetail(taskId), id);
const read = (page: Page, id: string) => page.evaluate((taskId) => window.app.read(taskId)!, id);

/** With one sub-task. */
const addTask = (page: Page) =>
  page.evaluate(
    (when) => window.app.addTask('买牛奶', when, { subTasks: [window.app.checkItem('全脂的')] }),
    TODAY,
  );

test.beforeEach(async ({ page }) => {
  await page.clock.install({ time: new Date(`${TODAY}T10:00:00+08:00`) });
  await enterApp(page);
});

test('what is being typed is kept after a pause, and when the user goes back or leaves the app', async ({
  page,
}) => {
  const id = await addTask(page);
  await open(page, id);
  await note(page).tap();
  await page.keyboard.type(' 要两盒 ');
  await expect.poll(async () => (await read(page, id)).detail).toBe('要两盒');
  await page.keyboard.type('低脂的');
  await goBack(page);
  await expect.poll(async () => (await read(page, id)).detail).toBe('要两盒 低脂的');

  await open(page, id);
  await newSubTask(page).tap();
  await page.keyboard.type('面包');
  await goBack(page);
  await expect.poll(async () => (await read(page, id)).subTasks.map(({ title }) => title)).toContain('面包');

  const leaveApp = () =>
    page.evaluate(() => {
      Object.defineProperty(document, 'visibilityState', { value: 'hidden', configurable: true });
      document.dispatchEvent(new Event('visibilitychange'));
    });
  await open(page, id);
  await newSubTask(page).fill('鸡');
  await leaveApp();
  const titles = async () => (await read(page, id)).subTasks.map(({ title }) => title);
  expect(await titles()).toEqual(['全脂的', '面包', '鸡']);
  await page.keyboard.type('蛋');
  await note(page).fill('要三盒\n');
  expect(await titles()).toEqual(['全脂的', '面包', '鸡蛋']);
  await expect(newSubTask(page)).toHaveValue('');
  await expect(subTasks(page)).toHaveCount(3);
  await leaveApp();
  await expect(note(page)).toBeFocused();
  await expect(note(page)).toHaveValue('要三盒\n');
  expect((await read(page, id)).detail).toBe('要三盒');
});

test('sub-tasks are written by Enter, though not while Chinese input composes, and only when changed', async ({
  page,
}) => {
  const id = await addTask(page);
  await open(page, id);
  await newSubTask(page).tap();
  await page.keyboard.type('面包');
  await newSubTask(page).dispatchEvent('keydown', { key: 'Enter', isComposing: true });
  await expect(newSubTask(page)).toBeFocused();
  await page.keyboard.press('Enter');
  await expect(subTasks(page)).toHaveCount(2);
  await expect(newSubTask(page)).toHaveValue('');
  await expect(page.getByText('子任务 ( 0 / 2 )')).toBeVisible();

  // Left blank, a row goes back to its title; left as it was, it doesn't undo what came meanwhile.
  const first = subTasks(page).last();
  await first.fill('');
  await first.blur();
  await expect(first).toHaveValue('全脂的');
  await first.tap();
  const before = (await read(page, id)).subTasks;
  await page.evaluate(
    ([taskId, items]) =>
      window.app.receive(taskId, {
        subTasks: items.map((item) => ({ ...item, title: `${item.title}！` })) as never,
      }),
    [id, before] as const,
  );
  await first.blur();
  await expect(first).toHaveValue('全脂的！');

  await page.getByRole('checkbox', { name: '全脂的！' }).tap();
  await pauseBetweenPresses(page);
  await page.getByRole('checkbox', { name: '面包！' }).tap();
  await expect(button(page, '买牛奶已完成')).toBeVisible();
});

test('what others add to a description stays beside what is being written, also in the middle of a word', async ({
  page,
}) => {
  const id = await addTask(page);
  const receive = (detail: string) =>
    page.evaluate(([taskId, text]) => window.app.receive(taskId!, { detail: text }), [id, detail]);
  const detail = async () => (await read(page, id)).detail;
  await receive('牛奶、鸡蛋');
  await open(page, id);
  await note(page).tap();
  await page.keyboard.press('End');
  await page.keyboard.insertText('、啤酒');
  await receive('牛奶、鸡蛋、面包');
  await expect(note(page)).toHaveValue('牛奶、鸡蛋、啤酒');
  await expect.poll(detail).toBe('牛奶、鸡蛋、面包、啤酒');
  await page.keyboard.insertText('、盐');
  await expect.poll(detail).toBe('牛奶、鸡蛋、面包、啤酒、盐');
  await note(page).blur();
  await expect(note(page)).toHaveValue('牛奶、鸡蛋、面包、啤酒、盐');

  await note(page).tap();
  await page.keyboard.press('End');
  const keyboard = await page.context().newCDPSession(page);
  await keyboard.send('Input.imeSetComposition', { text: 'tang', selectionStart: 4, selectionEnd: 4 });
  await receive('牛奶、鸡蛋、面包、啤酒、盐、醋');
  await keyboard.send('Input.insertText', { text: '、糖' });
  await expect(note(page)).toHaveValue('牛奶、鸡蛋、面包、啤酒、盐、糖');
  await note(page).blur();
  await expect(note(page)).toHaveValue('牛奶、鸡蛋、面包、啤酒、盐、醋、糖');

  // Longer together than one person may write: it can still be changed.
  const long = `牛奶${'、鸡蛋'.repeat(700)}`;
  await receive(long);
  await note(page).tap();
  await page.keyboard.press('Control+End');
  await page.keyboard.press('Backspace');
  await page.keyboard.insertText('糕、糖');
  await note(page).blur();
  expect((await detail())!.slice(long.length - 2)).toBe('鸡糕、糖');
});

test('what a field has no room for is not dropped without a word', async ({ page }) => {
  await open(page, await addTask(page));
  const notice = page.getByText('最多 2000 字');
  const keyboard = await page.context().newCDPSession(page);
  await note(page).tap();
  await page.keyboard.insertText('字'.repeat(1997));
  await keyboard.send('Input.imeSetComposition', { text: 'niu nai', selectionStart: 7, selectionEnd: 7 });
  await keyboard.send('Input.insertText', { text: '牛奶' });
  await expect(note(page)).toHaveValue(/牛奶$/);
  await expect(notice).toBeHidden();
  await page.keyboard.insertText('和面包');
  await expect(notice).toBeVisible();
  await expect(note(page)).toHaveValue(/牛奶和$/);
});

test('words that are being written when another device deletes the task stand on a new one', async ({
  page,
}) => {
  const id = await addTask(page);
  await open(page, id);
  await newSubTask(page).tap();
  await page.keyboard.type('面包');
  await page.evaluate((taskId) => window.app.receive(taskId, { docStatus: 99 }), id);
  await expect(page.getByText('你写的内容已存为新任务')).toBeVisible();
  await expect(page.getByText('子任务 ( 0 / 2 )')).toBeVisible();
  await note(page).fill('要两盒');
  await goBack(page);
  await openInbox(page);
  await button(page, '买牛奶').tap();
  await expect(note(page)).toHaveValue('要两盒');
  await expect(subTasks(page).first()).toHaveValue('面包');
});

test('a task that begins to repeat stays on its page, in every window', async ({ page }) => {
  const id = await addTask(page);
  await page.setViewportSize({ width: 1280, height: 844 });
  await open(page, id);
  const { promise: isOnline, resolve: goOnline } = Promise.withResolvers<void>();
  await page.route('**/storage/**', async (route) => {
    await isOnline;
    await route.continue();
  });
  await choose(page, button(page, '添加图片'), await fourColours(600, 800));
  await expect(progress(page)).toBeVisible();
  await note(page).fill('要两盒');
  await button(page, /^重复/).tap();
  await button(page, /^重复/).last().tap();
  await pauseBetweenPresses(page);
  await button(page, '每周重复').tap();
  await button(page, '确定').tap();
  await expect(button(page, /每周重复\s*查看规则/)).toBeVisible();
  await expect(note(page)).toHaveValue('要两盒');
  await expect(progress(page)).toBeVisible();
  goOnline();
  await expect(progress(page)).toBeHidden();
  await expect(button(page, '图片1')).toBeVisible();

  await page.setViewportSize({ width: 390, height: 844 });
  await button(page, /^优先级/).tap();
  await button(page, '高优先级').tap();
  await expect(button(page, /^优先级\s*高优先级/)).toBeVisible();
});

test('a field shows what comes from elsewhere, and stands above the keyboard', async ({ page }) => {
  const id = await addTask(page);
  await open(page, id);
  const receive = (detail: string) =>
    page.evaluate(([taskId, text]) => window.app.receive(taskId, { detail: text, title: text }), [
      id,
      detail,
    ] as const);
  await receive('要两盒');
  await expect(note(page)).toHaveValue('要两盒');
  await note(page).tap();
  await page.setViewportSize({ width: 390, height: 500 });
  await expect(button(page, '收起键盘')).toBeInViewport({ ratio: 1 });
  const { y, height } = (await note(page).boundingBox())!;
  expect(y + height).toBeLessThanOrEqual((await button(page, '收起键盘').boundingBox())!.y);
  await page.keyboard.press('Control+End');
  await page.keyboard.type('，低脂的');
  await receive('要三盒');
  await expect(button(page, '要三盒')).toBeVisible();
  await expect(note(page)).toHaveValue('要两盒，低脂的');
  await note(page).blur();
  expect((await read(page, id)).detail).toBe('要三盒\n要两盒，低脂的');

  // A title that was only looked at doesn't undo a newer one.
  await button(page, '要三盒').tap();
  await expect(page.getByRole('textbox', { name: '做点什么好呢？' })).toHaveValue('要三盒');
  await receive('要四盒');
  await button(page, '发送').tap();
  await expect(page.getByRole('heading', { name: '修改任务标题' })).toBeHidden();
  expect((await read(page, id)).title).toBe('要四盒');
});

test('a task can lose its date; deleted, it leads back; one that never comes says so', async ({ page }) => {
  const id = await addTask(page);
  await open(page, id);
  await button(page, /^时间\s*今天/).tap();
  await button(page, '清除日期').tap();
  await expect(button(page, /^时间\s*无日期/)).toBeVisible();
  await page.getByTestId('task-detail-more').tap();
  await button(page, '删除').tap();
  await expect(page.getByRole('tab', { name: '首页' })).toBeVisible();
  await open(page, 'ffffffffffffffffffffffff');
  await expect(page.getByRole('progressbar')).toBeVisible();
  await expect(page.getByRole('progressbar')).toBeHidden();
  await expect(page.getByText('该任务可能已被删除或不存在')).toBeVisible();
  await button(page, '返回').last().tap();
  await expect(page.getByRole('tab', { name: '首页' })).toBeVisible();
});
