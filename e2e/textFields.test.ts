// Long texts that two devices write at once. Whichever field it is: nobody is disturbed, and both keep their words.
import { openDevice } from './tools/enterApp.ts';
import { expect } from './test.ts';
import { testOnPage } from './tools/testOnPage.ts';

const test = testOnPage('sync');

/**
 * `name` finds the field on the screen, `model` and `part` find the same text on the server.
 * `open` runs inside the page, so it can use nothing from this module.
 */
const FIELDS = [
  {
    name: '这里输入描述...',
    model: 'TaskV1',
    part: 'detail',
    open: () => window.app.openTaskDetail(window.app.addTask('买东西', null)),
  },
  {
    name: '开始记录你的一周吧',
    model: 'Note',
    part: 'content',
    open: () => window.app.openPage('NoteCreatePage'),
  },
  { name: '日记正文', model: 'Diary', part: 'content', open: () => window.app.openDiary('2026-03-10') },
];

for (const { name, model, part, open } of FIELDS) {
  test(`what another device writes leaves the caret where it is, and joins what is typed: ${name}`, async ({
    browser,
    server,
  }) => {
    test.slow();
    const { accounts, records } = server.backend;
    const account = accounts.create();
    const page = await openDevice(browser, server, account);
    const field = page.getByRole('textbox', { name });
    /** Of the server, once it has heard of this device. */
    const record = async () => {
      // Syncs first, so that the server has what was typed on the device before its record is
      // read.
      await page.evaluate(() => window.sync.run());
      return records.list(account, model)[0]!;
    };
    const receive = async (text: string) => {
      // Changes the server's record as another device would; the second sync brings it to the
      // page.
      records.change(model, await record(), { [part]: text });
      await record();
    };
    const edit = () => (model === 'Diary' ? page.getByRole('button', { name: '编辑日记' }) : field).tap();
    const keyboard = await page.context().newCDPSession(page);

    await page.evaluate(open);
    await field.fill('牛奶、鸡蛋');
    await field.blur();
    await edit();
    await page.keyboard.press('End');
    // One press for each of the three characters, which leaves the caret right behind 牛奶.
    for (const _ of '、鸡蛋') await page.keyboard.press('ArrowLeft');
    await receive('面包、牛奶、鸡蛋');
    await expect(field).toHaveValue('面包、牛奶、鸡蛋');

    // An input method is in the middle of a word here. The text that arrives meanwhile must not
    // break it off.
    await keyboard.send('Input.imeSetComposition', { text: 'tang', selectionStart: 4, selectionEnd: 4 });
    await receive('面包、牛奶、鸡蛋、盐');
    await keyboard.send('Input.insertText', { text: '、糖' });
    await expect.poll(async () => (await record())[part]).toBe('面包、牛奶、糖、鸡蛋、盐');
    await page.keyboard.insertText('果');
    // 盐 is already on the server, but the field takes it in only when it loses the focus.
    await expect(field).toHaveValue('面包、牛奶、糖果、鸡蛋');
    await field.blur();
    await expect(field).toHaveValue('面包、牛奶、糖果、鸡蛋、盐');

    // Opening and leaving the field without typing must not write the record again.
    const { updatedAt } = await record();
    await edit();
    await field.blur();
    expect((await record()).updatedAt).toBe(updatedAt);
  });
}
