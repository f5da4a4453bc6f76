/*
 * Takes one report through counting, moving, ticking and merging. Each step builds on the one
 * before, so their order matters.
 */
import { expect, test } from 'vitest';
import { ReportRows } from './ReportRows.ts';

test('rows are counted, moved and merged', () => {
  const report = new ReportRows(['晨跑', '开会', '晨跑', '洗车']);
  const shown = () => report.rows.map(({ title, duration }) => `${title} ${duration}`);
  expect(shown()).toEqual(['晨跑 2', '开会 1', '洗车 1']);
  report.move(0, 2);
  expect(shown()).toEqual(['开会 1', '洗车 1', '晨跑 2']);
  report.toggle('开会');
  report.toggle('晨跑');
  // Also onto one of them.
  report.mergeInto('晨跑');
  // The ticked 开会 with 1 and 晨跑 with 2 become one row of 3 under the target's title, and the merge
  // clears the ticks.
  expect(shown()).toEqual(['洗车 1', '晨跑 3']);
  expect(report.selected).toEqual([]);
});
