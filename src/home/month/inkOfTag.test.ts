/*
 * Checks that the ink chosen for a name keeps a contrast above 3 against the ground that is really
 * seen, the tag's colour mixed with the theme's background.
 */
import { expect, test } from 'vitest';
import { contrast, parseHex } from '#ui/theme/color.ts';
import { THEME_MAIN, THEME_MAIN_DARK } from '#ui/theme/palettes.ts';
import { inkOfTag } from './inkOfTag.ts';

test.each([
  ['a light tag in the dark', { color: '#FAEBD7', titleColor: '#000000' }, THEME_MAIN_DARK],
  ['a dark tag by day', { color: '#1A237E', titleColor: '#ffffff' }, THEME_MAIN],
])('a name on %s can be read, however little of the tag is seen', (_, tag, { bg, title }) => {
  const [over, under] = [parseHex(tag.color)!, parseHex(bg)!];
  for (const cardAlpha of [0, 0.2, 0.4, 0.5, 0.8, 1]) {
    // At 0.2 a channel of 250 over one of 50 gives 50 + 40 = 90.
    const blend = (channel: 'r' | 'g' | 'b') => over[channel] * cardAlpha + under[channel] * (1 - cardAlpha);
    const ground = { r: blend('r'), g: blend('g'), b: blend('b') };
    const ink = parseHex(inkOfTag(tag, cardAlpha) ?? title)!;
    expect(contrast(ink, ground)).toBeGreaterThan(3);
  }
});
