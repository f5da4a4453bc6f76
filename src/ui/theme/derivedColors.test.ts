/*
 * Checks the colours worked out from a theme, first as exact `color-mix` strings, then by measured
 * contrast. Palettes go through `makeThemeI` into the fill and card functions, while the
 * readability tests measure what `inkOnMain` and `mainAsText` return. The last test runs
 * `applyTheme` on a plain object in place of a DOM element and compares the names it writes with
 * `tokens.css`.
 */
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { applyTheme } from './applyTheme.ts';
import { contrast, parseHex } from './color.ts';
import {
  inkOnMain,
  mainAsText,
  makeAccentFillColor,
  makeCardOpacityColor,
  makeFillColor,
  type FillLevel,
} from './derivedColors.ts';
import { generateDarkTheme, generateLightTheme } from './generateTheme.ts';
import { THEME_MAIN, THEME_MAIN_DARK } from './palettes.ts';
import { makeThemeI } from './ThemeRecord.ts';

/**
 * Both arguments must be hex colours: `parseHex` gives null for other text, and the assertions
 * hide that from the type checker.
 */
const ratio = (ink: string, ground: string) => contrast(parseHex(ink)!, parseHex(ground)!);

// Below 100 per cent the level's alpha is divided by the opacity, counted as at least 0.45, and
// then capped. Light tertiary at 80 gives 0.12 / 0.8 = 15%, light primary at 50 would give 40% but
// stops at 28%, and quaternary at 0 gives 0.08 / 0.45 = 17.78%.
test.each<[boolean, FillLevel, number | null, string]>([
  [false, 'tertiary', 80, '#BB8695 15%'],
  [false, 'quaternary', 80, '#BB8695 10%'],
  [false, 'primary', 50, '#BB8695 28%'],
  [false, 'quaternary', 0, '#BB8695 17.78%'],
  [false, 'primary', 100, '#BB8695 20%'],
  [false, 'tertiary', null, '#BB8695 15%'],
  [true, 'tertiary', 80, '#787880 30%'],
  [true, 'primary', 80, '#787880 45%'],
  [true, 'primary', 50, '#787880 50%'],
])('dark %s: the %s fill under cards of %s per cent is %s', (isDark, level, cardOpacity, fill) => {
  const theme = { ...makeThemeI(isDark ? THEME_MAIN_DARK : THEME_MAIN, isDark), cardOpacity };
  expect(makeFillColor(theme, level)).toBe(`color-mix(in srgb, ${fill}, transparent)`);
});

test('accent fills and cards keep their colour', () => {
  const theme = makeThemeI(THEME_MAIN);
  expect(makeAccentFillColor(theme)).toBe('color-mix(in srgb, #FA4778 12%, transparent)');
  expect(makeCardOpacityColor(theme)).toBe('color-mix(in srgb, #FFFFFF 80%, transparent)');
  // Zero is a real opacity and must not turn into 80, as null does.
  expect(makeCardOpacityColor({ ...theme, cardOpacity: 0 })).toContain('#FFFFFF 0%');
});

test.each(['#FA4778', '#E56883', '#3F55EC', '#42D08E', '#FFC600', '#BE7CFF', '#FFFFFF', '#000000'])(
  'what a palette of %s writes can be read',
  (main) => {
    for (const palette of [generateLightTheme(main), generateDarkTheme(main)]) {
      expect(ratio(inkOnMain(main), main)).toBeGreaterThanOrEqual(3);
      for (const ground of [palette.bg, palette.card]) {
        expect(ratio(palette.subTitle, ground)).toBeGreaterThanOrEqual(4.5);
        expect(ratio(mainAsText(palette), ground)).toBeGreaterThanOrEqual(3);
      }
    }
  },
);

// The dark accent has to get lighter and the pale one darker. `mainAsText` is not told which, so
// it must search both ways.
test.each([
  ['#8B1A1A', '#101014', '#1E1E24'],
  ['#FFE9A8', '#FFFFFF', '#F4F4F4'],
])('%s as text can be read on grounds that somebody has chosen by hand', (main, bg, card) => {
  const ink = mainAsText({ ...THEME_MAIN, main, bg, card });
  for (const ground of [bg, card]) expect(ratio(ink, ground)).toBeGreaterThanOrEqual(3);
});

test('a theme reaches the screen as custom properties', () => {
  const written = new Map<string, string>();
  const element = {
    dataset: {} as DOMStringMap,
    style: { setProperty: (name: string, value: string) => written.set(name, value) },
  };
  applyTheme(makeThemeI(THEME_MAIN_DARK, true), element as unknown as HTMLElement);
  expect(element.dataset.theme).toBe('dark');
  expect(Object.fromEntries(written)).toMatchObject({
    '--main': '#FA4778',
    '--tips2': '#778899',
    '--bg-secondary': '#1C1C1E',
    '--sub-title': '#999999',
    '--surface': 'color-mix(in srgb, #2C2C2E 80%, transparent)',
    '--fill-tertiary': 'color-mix(in srgb, #787880 30%, transparent)',
  });
  const tokens = readFileSync(new URL('tokens.css', import.meta.url), 'utf8');
  // The leading spaces and the colon match a declaration, not a use in `var()`. Comparing with an
  // empty list makes a failure name the undeclared properties.
  expect([...written.keys()].filter((name) => !tokens.includes(`  ${name}: `))).toEqual([]);
});
