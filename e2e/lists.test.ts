// Lists in the drawer, on their own page, and shared between two accounts.
import type { Page } from '@playwright/test';
import { enterApp, openList, pullDrawer, signInByEmail } from './tools/enterApp.ts';
import { expect } from './test.ts';
import { testOnPage } from './tools/testOnPage.ts';
import { centreOf, Finger, pauseBetweenPresses } from './tools/touch.ts';

const test = testOnPage('app');

// The first test reads the invitation link back with navigator.clipboard.readText, which a browser
// context may refuse without this permission.
test.use({ permissions: ['clipboard-read', 'clipboard-write'] });

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const tab = (page: Page, name: string) => page.getByRole('tab', { name, exact: true });
const drawer = (page: Page) => page.getByRole('dialog', { name: '侧栏' });
/**
 * The accessible name is the title and the state run together, 量尺寸未完成 or 量尺寸已完成. One locator
 * therefore finds the mark and checks its state at the same time.
 */
const mark = (page: Page, state: string) => button(page, `量尺寸${state}`);

/** Also when the app is only just starting. */
async function openDrawer(page: Page): Promise<void> {
  // The tab appears once the app has drawn its home page. A pull before that would have no drawer
  // to bring in.
  await expect(tab(page, '首页')).toBeVisible();
  await pullDrawer(await Finger.on(page));
}

async function manage(page: Page): Promise<void> {
  await button(page, '更多').tap();
  await page.getByRole('button', { name: '管理清单' }).tap();
}

async function write(page: Page, field: string, text: string): Promise<void> {
  await page.getByRole('textbox', { name: field }).fill(text);
  await button(page, '发送').tap();
}

test('a link brings a friend into a list; both see what the other does, until the friend is removed', async ({
  page,
  server,
  browser,
}) => {
  // Triples the time limit, for two accounts, two sign-ins and many reloads.
  test.slow();
  await enterApp(page);
  await signInByEmail(page, server, 'lin@example.com');
  await openDrawer(page);
  await button(page, '添加').tap();
  await write(page, '清单名称', '新家装修');
  await button(page, '新家装修').tap();
  await tab(page, '添加分类').tap();
  await write(page, '分类名称', '硬装');
  await expect(tab(page, '硬装')).toHaveAttribute('aria-selected', 'true');
  // Its page has still to turn in.
  await pauseBetweenPresses(page);
  // Strict locators fail on more than one match, and several pages of the list may each have such
  // a button. last() takes the final one in document order.
  await button(page, '添加任务').last().tap();
  await page.getByTestId('create-task-input').fill('量尺寸');
  await page.getByTestId('create-task-send').tap();
  await manage(page);
  await button(page, '邀请新成员').tap();
  await button(page, '复制链接').tap();
  await expect(page.getByText('链接已复制到剪贴板')).toBeVisible();
  // The link comes from the clipboard and not from the page, so the friend can only get in if the
  // copying really worked.
  const link = await page.evaluate(() => navigator.clipboard.readText());

  // A new context has its own cookies and storage, so the friend is a second person on a second
  // device.
  const friend = await (await browser.newContext()).newPage();
  await friend.goto(link);
  await expect(button(friend, '同意并继续')).toBeVisible();
  await enterApp(friend);
  await expect(friend.getByText(/邀请您加入清单：新家装修$/)).toBeVisible();
  // Without an account, agreeing to join raises the question about signing in. Refusing it must
  // not use up the invitation, because the same 确定 is tapped again after the sign-in.
  await button(friend, '确定').tap();
  await button(friend, '取消').tap();
  await expect(friend.getByText('此功能需要登录才能使用？')).toBeHidden();
  await signInByEmail(friend, server, 'wang@example.com');
  await button(friend, '确定').tap();
  await expect(friend.getByText('已申请加入清单，请等待清单所有者通过审核。')).toBeVisible();

  await page.reload();
  await expect(page.getByRole('img', { name: '有人申请加入' })).toBeVisible();
  await manage(page);
  await button(page, '通过').tap();
  await expect(button(page, '移除')).toBeVisible();
  await expect(page.getByRole('img', { name: '有人申请加入' })).toBeHidden();

  await friend.reload();
  await openList(friend, '新家装修');
  await mark(friend, '未完成').tap();
  // The order of the reloads matters: the side that made the change starts first, so that its sync
  // can send the change before the other side asks for it. On the way back the owner reloads
  // first.
  await friend.reload();
  await page.reload();
  await button(page, '已完成 1').tap();
  await mark(page, '已完成').tap();
  await page.reload();
  await friend.reload();
  await expect(mark(friend, '未完成')).toBeVisible();

  await manage(page);
  await button(page, '移除').tap();
  await button(page, '确定').tap();
  await expect(page.getByText('已移除成员')).toBeVisible();
  await friend.reload();
  await openDrawer(friend);
  // This check comes first because toBeHidden also passes while the drawer is still empty. The
  // list the friend had open is gone, so the app falls back to 日程.
  await expect(button(friend, '日程')).toHaveAttribute('aria-current', 'page');
  await expect(button(friend, '新家装修')).toBeHidden();
});

test('lists are put in order and deleted in the drawer; a task that was just moved out of one is kept', async ({
  page,
  finger,
  context,
}) => {
  test.slow();
  await enterApp(page);
  await openDrawer(page);
  const row = (title: string) => drawer(page).getByRole('button', { name: title, exact: true });
  for (const title of ['新家装修', '家里的事', '三月复盘']) {
    await button(page, '添加').tap();
    await write(page, '清单名称', title);
    await expect(row(title)).toBeVisible();
  }
  const titles = async () => {
    const all = await drawer(page).getByRole('button').allInnerTexts();
    // Keeps the buttons after 日记 and drops the last one, which leaves the user's own lists in the
    // order shown. Without 日记, indexOf gives -1, the slice starts at 0 and the comparison fails.
    return all.slice(all.indexOf('日记') + 1, -1);
  };
  // Dropped on the first row, the third one takes its place and the other two move down by one.
  await finger.dragAfterLongPress(await centreOf(row('三月复盘')), await centreOf(row('新家装修')));
  await expect.poll(titles).toEqual(['三月复盘', '新家装修', '家里的事']);

  // Looks only inside the picker, since the drawer has buttons with the same titles.
  const pickList = (title: string) =>
    page.getByRole('dialog', { name: '选择清单' }).getByRole('button', { name: title, exact: true }).tap();
  await row('收集箱').tap();
  await button(page, '添加任务').tap();
  await page.getByTestId('create-task-input').fill('量尺寸');
  await button(page, '清单').tap();
  await pickList('新家装修');
  await page.getByTestId('create-task-send').tap();
  await openList(page, '新家装修');
  await expect(mark(page, '未完成')).toBeVisible();
  // As on a second device: all of it comes from the server.
  const fetchAnew = async () => {
    expect(await page.evaluate(() => window.app.resetData())).toBe(true);
    await openDrawer(page);
  };
  await fetchAnew();
  await expect.poll(titles).toEqual(['三月复盘', '新家装修', '家里的事']);
  await row('新家装修').tap();
  await button(page, '量尺寸').tap();
  // Found by its place in the heading and not by a name, because its text changes with the list
  // that is picked.
  const listOfTask = page.getByRole('heading').getByRole('button');
  await pauseBetweenPresses(page);
  await listOfTask.tap();
  await pickList('收集箱');
  await expect(listOfTask).toContainText('收集箱');
  await page.goBack();
  await openDrawer(page);

  const deleteList = async () => {
    const { x, y } = await centreOf(row('新家装修'));
    // A stroke of 120 pixels to the left through the middle of the row uncovers its delete button.
    await finger.swipe({ x: x + 60, y }, { x: x - 60, y });
    await button(page, '删除').tap();
    await pauseBetweenPresses(page);
    await button(page, '确定').tap();
  };
  await context.setOffline(true);
  await deleteList();
  await expect(page.getByText('网络异常，请稍后重试')).toBeVisible();
  await context.setOffline(false);
  // Finds the row again, which also shows that the deletion refused while offline left the list in
  // the drawer.
  await deleteList();
  await expect(page.getByText('已删除', { exact: true })).toBeVisible();
  await expect.poll(titles).toEqual(['三月复盘', '家里的事']);
  await fetchAnew();
  await expect.poll(titles).toEqual(['三月复盘', '家里的事']);
  await row('收集箱').tap();
  // Read after everything was fetched anew, so the server itself holds the task in the inbox and
  // didn't delete it along with its former list.
  await expect(mark(page, '未完成')).toBeVisible();
});

test('the page in view stays while a sync takes others away; without its list the home tab shows today', async ({
  page,
}) => {
  await enterApp(page);
  const [list, first, second] = await page.evaluate(() => {
    const list = window.app.addList('新家装修');
    return [list, window.app.addList('硬装', list), window.app.addList('软装', list)];
  });
  const lose = (id: string) => page.evaluate((id) => window.app.loseList(id), id);
  await openList(page, '新家装修');
  await tab(page, '软装').tap();
  // 硬装 stands before 软装, so its loss moves 软装 up one place. A selection remembered by position
  // would now point at the wrong tab.
  await lose(first);
  await expect(tab(page, '硬装')).toBeHidden();
  await expect(tab(page, '软装')).toHaveAttribute('aria-selected', 'true');
  // Now the page in view is itself the one that goes, and 未分类 takes over.
  await lose(second);
  await expect(tab(page, '未分类')).toHaveAttribute('aria-selected', 'true');

  await manage(page);
  // The list vanishes while its name is being edited, so the page has to give way to a message
  // despite the unsaved text.
  await page.getByRole('textbox', { name: '清单名称' }).fill('写到一半');
  await lose(list);
  await expect(page.getByText('清单不存在')).toBeVisible();
  await openDrawer(page);
  await expect(button(page, '日程')).toHaveAttribute('aria-current', 'page');
});

test('sub-lists are put in order by finger; their tabs follow, on a second device too', async ({
  page,
  finger,
}) => {
  await enterApp(page);
  await openDrawer(page);
  await button(page, '添加').tap();
  await write(page, '清单名称', '新家装修');
  await button(page, '新家装修').tap();
  for (const title of ['硬装', '软装', '家电']) {
    await tab(page, '添加分类').tap();
    await write(page, '分类名称', title);
    // Waits until the new tab is selected before adding the next, so the three are created in a
    // known order.
    await expect(tab(page, title)).toHaveAttribute('aria-selected', 'true');
  }
  // The first two tabs and the last are no sub-lists: with three sub-lists there are six tabs, and
  // the slice keeps those at index 2 to 4.
  const subLists = async () =>
    (await page.getByRole('tablist').first().getByRole('tab').allInnerTexts()).slice(2, -1);
  await expect.poll(subLists).toEqual(['硬装', '软装', '家电']);
  await manage(page);
  await page.getByRole('button', { name: '子类管理' }).tap();
  const row = (title: string) => page.getByRole('dialog').getByRole('button', { name: title, exact: true });
  // Waits until the sheet has come to rest.
  await row('家电').tap({ trial: true });
  await finger.dragAfterLongPress(await centreOf(row('家电')), await centreOf(row('硬装')));
  // The tabs are read while the sheet is still open, so they follow the drag at once and not only
  // when it closes.
  await expect.poll(subLists).toEqual(['家电', '硬装', '软装']);
  // As on a second device: all of it comes from the server.
  expect(await page.evaluate(() => window.app.resetData())).toBe(true);
  // The sheet closes with the reset: its step back in the history would stop a reload.
  await expect(() => page.reload()).toPass();
  await openList(page, '新家装修');
  await expect.poll(subLists).toEqual(['家电', '硬装', '软装']);
});
