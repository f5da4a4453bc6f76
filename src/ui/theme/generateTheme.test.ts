/*
 * Pins the exact grounds that are generated from a main colour, and which built-in palette a theme
 * number leads to.
 */
import { expect, test } from 'vitest';
import { generateDarkTheme, generateLightTheme } from './generateTheme.ts';
import { getPalette } from './palettes.ts';

// Greys show the luma targets directly: #808080 has no saturation, so 246, 232 and 190 come out as
// F6, E8 and BE. #FA4778 and #FF4477 share a hue and both exceed the saturation caps, hence equal
// grounds. Text that does not parse is passed through.
test.each([
  ['#FA4778', '#FEF4F6', '#FCE2E9', '#F2AEC1'],
  ['#E56883', '#FDF4F6', '#FAE3E8', '#F1AFBD'],
  ['#3F55EC', '#F4F6FE', '#E4E7FC', '#B4BCF3'],
  ['#42D08E', '#EAFAF3', '#CAF2DF', '#69DAA5'],
  ['#FFC600', '#FCF6E3', '#F7E9B7', '#E1BF49'],
  ['#BE7CFF', '#F9F4FE', '#F0E4FC', '#D3B3F3'],
  ['#F47', '#FEF4F6', '#FCE2E9', '#F2AEC1'],
  ['#FF447780', '#FEF4F6', '#FCE2E9', '#F2AEC1'],
  [' ff4477 ', '#FEF4F6', '#FCE2E9', '#F2AEC1'],
  ['#808080', '#F6F6F6', '#E8E8E8', '#BEBEBE'],
  ['red', 'red', 'red', 'red'],
  ['#FA477', '#FA477', '#FA477', '#FA477'],
])('the light palette of %j', (main, bg, bgTertiary, bgStrong) => {
  expect(generateLightTheme(main)).toMatchObject({ main, bg, bgSecondary: bg, bgTertiary, bgStrong });
});

test.each([
  ['#FA4778', '#15090D', '#683543', '#AB3253'],
  ['#A177FF', '#0E0A18', '#4A3A70', '#663BC6'],
  ['#FFF', '#0C0C0C', '#414141', '#4E4E4E'],
  ['', '', '', ''],
])('the dark palette of %j', (main, bg, bgTertiary, bgStrong) => {
  expect(generateDarkTheme(main)).toMatchObject({ main, bg, bgSecondary: '#1C1C1E', bgTertiary, bgStrong });
});

// Only 1000 has a dark palette, so 1003 in the dark falls back to the main one. Both main palettes
// have the same accent; `card` tells them apart.
test.each([
  [1003, false, '#42D08E', '#FFFFFF'],
  [1006, false, '#FA4778', '#FFFFFF'],
  [0, false, '#FA4778', '#FFFFFF'],
  [null, false, '#FA4778', '#FFFFFF'],
  [1003, true, '#FA4778', '#2C2C2E'],
])('the palette of user theme %s, dark %s', (themeId, isDark, main, card) => {
  expect(getPalette(themeId, isDark)).toMatchObject({ main, card });
});
