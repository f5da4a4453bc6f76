/*
 * Checks the rules in themeModes.ts without drawing anything: which slot a mode lacks, and what is
 * saved along with it.
 */
import { expect, test } from 'vitest';
import { findMissingTheme, getThemeModeOptions, modeChanges } from './themeModes.ts';

const NO_LIGHT = { title: '还没有设置浅色主题', detail: '请先在下方选一个浅色，或选一套装。' };
/**
 * A dark theme in the light slot gives the same title and advice, with the reason put before the
 * advice.
 */
const DARK_AS_LIGHT = { ...NO_LIGHT, detail: `当前浅色槽里是一份深色主题。${NO_LIGHT.detail}` };
const NO_DARK = { title: '还没有设置深色主题', detail: '请先在下方选一个深色，或选一套装。' };
/**
 * Null stands for light here: only `isDark: true` makes a theme dark.
 */
const light = { isDark: null };
const dark = { isDark: true };

// Columns: mode, light id, dark id, loaded light theme, expected answer. With both slots empty,
// "auto" reports the light one first.
test.each([
  ['light', 'a', null, light, null],
  ['light', null, 'b', null, NO_LIGHT],
  ['light', 'a', 'b', dark, DARK_AS_LIGHT],
  ['dark', null, 'b', null, null],
  ['dark', 'a', null, light, NO_DARK],
  ['auto', null, null, null, NO_LIGHT],
  ['solar', 'a', '', light, NO_DARK],
  // Both are named, and the light one has not arrived
  ['schedule', 'a', 'b', null, null],
] as const)('%s with the slots %s and %s', (mode, themeId, darkThemeId, lightTheme, expected) => {
  expect(findMissingTheme(mode, { themeId, darkThemeId }, lightTheme)).toEqual(expected);
});

test('only "schedule" keeps clock times, and only sound ones', () => {
  const stored = { themeLightAt: '7:5', themeDarkAt: '22:30' };
  // "7:5" is not read as 07:05 but replaced by the default, while "22:30" is kept.
  expect(modeChanges('schedule', stored)).toEqual({
    themeMode: 'schedule',
    themeLightAt: '07:00',
    themeDarkAt: '22:30',
  });
  expect(modeChanges('auto', stored)).toEqual({ themeMode: 'auto' });
  // "schedule" is looked up as the last option, so this line also depends on the order of the
  // descriptions.
  expect(getThemeModeOptions('06:30', '21:00').at(-1)!.desc).toBe('每天 06:30 用浅色，21:00 换成深色主题');
});
