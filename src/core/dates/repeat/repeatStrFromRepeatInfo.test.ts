import { expect, test } from 'vitest';
import type { RepeatInfo } from './repeatInfo.ts';
import { repeatStrFromRepeatInfo } from './repeatStrFromRepeatInfo.ts';

test.each<[RepeatInfo, string]>([
  [{ repeat: 0 }, '不重复'],
  [{ repeat: 5 }, '每周工作日'],
  [{ repeat: 7 }, '无'],
  [{ repeat: 99, customType: 'DAY', interval: 0 }, '每天重复'],
  [{ repeat: 99, customType: 'DAY', interval: 1 }, '每1天重复'],
  [{ repeat: 99, customType: 'WEEK', interval: 2, weekInfo: [0, 3, 1] }, '每2周:周一、周三、周日'],
  [{ repeat: 99, customType: 'WEEK', interval: 1, weekInfo: [1, 2, 3, 4, 5] }, '每1周:除了周日、周六'],
  [{ repeat: 99, customType: 'WEEK', interval: 1, weekInfo: [0, 1, 2, 3, 4, 5, 6] }, '每1周:每天'],
  [{ repeat: 99, customType: 'MONTH', interval: 1, monthInfo: [15, 1] }, '每1月:1日、15日'],
  [{ repeat: 99, customType: 'YEAR' }, '自定义重复'],
])('%j is "%s"', (info, label) => {
  expect(repeatStrFromRepeatInfo(info)).toBe(label);
});
