/*
 * Checks which sections a query leaves and the count each of them gets, against three small
 * sections.
 */
import { expect, test } from 'vitest';
import { type ActionSection, filterSections } from './filterSections.ts';

const action = (label: string) => ({ key: label, label, onPress: () => {} });
const sections: ActionSection[] = [
  {
    key: 'nav',
    title: '页面跳转',
    subtitle: '打开功能页',
    actions: [action('写日记'), action('Realm 写入测试')],
  },
  {
    key: 'data',
    title: '造数据',
    subtitle: '往本地库写入测试内容',
    blockWords: ['任务', '1000'],
    actions: [action('生成测试日记')],
  },
  { key: 'danger', title: '危险操作', subtitle: '删库', actions: [action('删除本地 Realm')] },
];

// Blank text keeps everything, and `data` counts 2 with its single action because its block counts
// as well. `1000` finds that block alone, hence 1.
test.each([
  ['  ', { nav: 2, data: 2, danger: 1 }],
  ['1000', { data: 1 }],
  [' REALM', { nav: 1, danger: 1 }],
  ['日记', { nav: 1, data: 1 }],
  ['造数据', { data: 2 }],
  ['没有这个', {}],
])('the filter "%s" keeps what is meant, and counts it', (query, counts) => {
  const kept = filterSections(query, sections).map(({ key, count }) => [key, count]);
  expect(Object.fromEntries(kept)).toEqual(counts);
});
