/*
 * Checks the wording of notices by calling `describeNotice` and `formatAnnouncementText` directly,
 * without drawing a screen.
 */
import { expect, test } from 'vitest';
import { describeNotice, formatAnnouncementText } from './notices.ts';

/**
 * Each row lays its changes over this one. With type 0 as the base, the first row needs just a
 * category.
 */
const notice = { type: 0, title: null, content: null, actionUrl: null, category: {}, createUser: {} };

test.each([
  [{ category: { categoryName: '家里的事' } }, '申请加入清单：家里的事'],
  [{ type: 9, category: { categoryName: '家里的事' } }, '未知类型：家里的事'],
  [{ type: 1000, title: '新版本', content: '更快了' }, '新版本: 更快了'],
  [{ type: 1001, content: '更快了' }, '更快了'],
  [{ type: 1002 }, '系统公告'],
])('%j says "%s"', (changes, text) => {
  expect(describeNotice({ ...notice, ...changes })).toBe(text);
});

test('an announcement comes in paragraphs, however it was written', () => {
  const indent = '\u3000\u3000';
  expect(formatAnnouncementText(`  第一段\r\n\r\n\n\u3000第二段\u00a0\n \n`)).toBe(
    `${indent}第一段\n\n${indent}第二段`,
  );
  expect(formatAnnouncementText(null)).toBe('');
});
