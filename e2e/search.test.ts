// Finding what the user has written, and the inbox.
import type { Page } from '@playwright/test';
import { createHash } from 'node:crypto';
import { Anniversary } from '#core/schema/Anniversary.ts';
import { Diary } from '#core/schema/Diary.ts';
import { Note } from '#core/schema/Note.ts';
import { Task } from '#core/schema/Task.ts';
import { newRecord, newStamps } from '../server/storage/newRecord.ts';
import type { WireRecord } from '../server/storage/RecordStore.ts';
import { enterApp, goBack, openDevice, signInAs } from './tools/enterApp.ts';
import type { RunningServer } from './tools/startServer.ts';
import { pauseBetweenPresses } from './tools/touch.ts';
import { expect, test } from './test.ts';

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name });
const tab = (page: Page, name: string | RegExp) => page.getByRole('tab', { name });
const field = (page: Page) => page.getByRole('textbox', { name: '搜索任务、清单、周记、纪念日' });

/** A member who has written about the same thing everywhere. */
function addWriter({ backend }: RunningServer): string {
  const { records } = backend;
  const createdBy = backend.accounts.create();
  backend.accounts.bind(createdBy, { kind: 'test', value: createdBy }, { name: '林知夏' });
  const put = (
    model: string,
    recordClass: Parameters<typeof newRecord>[0],
    fields: Omit<WireRecord, '_id'>,
  ) =>
    records.put(
      model,
      newRecord(recordClass, { _id: backend.newId(), createdBy, ...newStamps(Date.now()), ...fields }),
    );
  const day = { date: '2026-03-08T00:00:00+08:00', dateString: '2026-03-08' };
  const week = { startDate: '2026-03-02T00:00:00+08:00', startDateString: '2026-03-02' };
  put('TaskV1', Task, { title: '挑壁纸', detail: '带乐乐一起去', repeat: 0, level: 0, status: 1 });
  put('TaskV1', Task, { title: '和乐乐放风筝', repeat: 0, level: 0, status: 2 });
  for (let day = 1; day <= 30; day += 1)
    put('TaskV1', Task, { title: `散步${day}`, repeat: 0, level: 0, status: 1 });
  put('Note', Note, { title: '03.02~03.08', content: '这周乐乐会骑车了', rating: 0, ...week });
  put('Diary', Diary, { title: '', content: `${'一个很长的下午。'.repeat(60)}乐乐睡着了。`, ...day });
  put('Anniversary', Anniversary, { title: '乐乐生日', date: day.date, isLunar: false, repeat: 3 });
  const list = backend.lists.create(createdBy, '新家装修');
  const subList = { title: '乐乐的房间', type: 1, mainListId: list, categoryId: list };
  records.put('TaskCategory', { ...records.get('TaskCategory', list)!, _id: backend.newId(), ...subList });
  return createdBy;
}

async function search(page: Page, keyword: string): Promise<void> {
  await button(page, '搜索').last().tap();
  await expect(field(page)).toBeFocused();
  await field(page).fill(keyword);
  await field(page).press('Enter');
}

test('one word finds tasks, lists, journals, diary and anniversaries; the way back leads to the same results', async ({
  page,
  server,
  finger,
}) => {
  test.slow();
  await signInAs(page, addWriter(server), server);
  await enterApp(page, server.url);
  await tab(page, '月').tap();
  await search(page, ' 乐乐 ');
  await expect(tab(page, '任务，2条')).toHaveAttribute('aria-selected', 'true');
  for (const name of ['清单，1条', '周记，1条', '日记，1条', '纪念日，1条']) {
    await expect(tab(page, name)).toBeVisible();
  }
  await button(page, '挑壁纸未完成').tap();
  await expect(button(page, '挑壁纸已完成')).toBeVisible();
  await page.getByRole('button', { name: '挑壁纸', exact: true }).tap();
  await expect(field(page)).toBeHidden();
  await goBack(page);
  await expect(field(page)).toHaveValue('乐乐');

  await tab(page, /^日记/).tap();
  // A long entry shows the lines around the match.
  await expect(page.getByText(/^\.\.\./)).toContainText('乐乐睡着了');
  await field(page).fill('没有这回事');
  await expect(tab(page, /^日记/)).toHaveAttribute('aria-selected', 'true');
  await button(page, '搜索').last().tap();
  await expect(page.getByText('暂无搜索结果')).toBeVisible();

  await field(page).fill('散步');
  await field(page).press('Enter');
  const first = page.getByRole('button', { name: '散步1', exact: true });
  await expect(first).toBeInViewport();
  await finger.swipe({ x: 200, y: 750 }, { x: 200, y: 150 }, 100);
  await expect(first).not.toBeInViewport();
  await field(page).fill('散');
  await field(page).press('Enter');
  await expect(first).toBeInViewport();

  await field(page).fill('房间');
  await field(page).press('Enter');
  await button(page, /新家装修/).tap();
  await expect(tab(page, '首页')).toHaveAttribute('aria-selected', 'true');
  await expect(page.getByRole('heading', { name: '新家装修' })).toBeVisible();
});

test('nothing of a locked diary is found until the password is there', async ({ page, server }) => {
  const account = addWriter(server);
  const { records } = server.backend;
  const diaryPassword = createHash('sha256').update(`abcd${account}`).digest('hex');
  records.change('Preference', records.list(account, 'Preference')[0]!, { diaryPassword });
  await signInAs(page, account, server);
  await enterApp(page, server.url);
  await search(page, '睡着了');
  await expect(tab(page, '日记，0条')).toBeVisible();
  await tab(page, /^日记/).tap();
  await expect(page.getByText('乐乐睡着了')).toHaveCount(0);
  await button(page, '解锁日记').tap();
  await page.getByRole('dialog').getByRole('textbox').fill('abcd');
  await pauseBetweenPresses(page);
  await button(page, '确认').tap();
  await expect(page.getByText(/乐乐睡着了/)).toBeVisible();
  await expect(tab(page, '日记，1条')).toBeVisible();
});

test('an announcement and an application lie in the inbox until they are read, on every device', async ({
  page,
  server,
  browser,
}) => {
  test.slow();
  const account = addWriter(server);
  const { backend } = server;
  backend.deliveries.add(account, {
    announcement: { title: '新版本', content: '周视图更快了。\n月视图也是。' },
  });
  const [list] = backend.records.listsOf(account);
  backend.lists.notify(account, 0, backend.records.get('TaskCategory', list!)!);
  await signInAs(page, account, server);
  await enterApp(page, server.url);
  const tablet = await openDevice(browser, server, account);
  const unread = tablet.getByRole('img', { name: '有未读消息' });
  await expect(unread.first()).toBeVisible();

  await button(page, '侧栏').tap();
  await button(page, '消息').tap();
  await button(page, /新版本/).tap();
  await expect(page.getByRole('article')).toContainText('月视图也是。');
  await goBack(page);
  await button(page, /申请加入清单：新家装修/).tap();
  await expect(page.getByRole('dialog', { name: '管理清单' })).toBeVisible();
  const stored = () => backend.records.list(account, 'ListNotification');
  await expect.poll(() => stored().every(({ hasRead }) => hasRead)).toBe(true);
  await tablet.reload();
  await expect(tab(tablet, '首页')).toBeVisible();
  await expect(unread).toHaveCount(0);
  await tablet.context().close();
});
