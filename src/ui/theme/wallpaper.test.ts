/*
 * Runs the wallpaper choice and the blur radius through one table of cases each, with plain words
 * in place of image addresses.
 */
import { expect, test } from 'vitest';
import { getWallpaperBlurRadius, pickWallpaperUri } from './wallpaper.ts';

const all = { phoneImg: 'phone', padImg: 'pad', padLandImg: 'land', webImg: 'web' };

// The three named ratios sit exactly on a limit, which belongs to the wider shape: 66 / 100 is not
// below 0.66, so the pad image wins.
test.each([
  ['a phone', all, 390, 844, 'phone'],
  ['ratio 0.66', all, 66, 100, 'pad'],
  ['ratio 1.15', all, 115, 100, 'land'],
  ['ratio 1.55', all, 155, 100, 'web'],
  ['no measured window', all, 0, 844, 'phone'],
  ['a square window without its own', { ...all, padImg: '' }, 100, 100, 'phone'],
  ['a landscape tablet without its own', { ...all, padLandImg: null }, 120, 100, 'pad'],
  ['a landscape tablet with a copy', { ...all, padLandImg: 'phone' }, 120, 100, 'pad'],
  ['a wide window without its own', { ...all, webImg: null }, 200, 100, 'land'],
  ['no wallpaper for phones', { ...all, phoneImg: '' }, 100, 100, null],
])('the wallpaper for %s', (_, theme, width, height, uri) => {
  expect(pickWallpaperUri(theme, width, height)).toBe(uri);
});

// Strength 1 gives 0.2 pixels, rounds to 0 and is raised to 1. The switch counts only when the
// strength is null, so 0 stays 0 though switched on.
test.each([
  [50, null, 1, 10],
  [150, null, 1, 20],
  [1, null, 1, 1],
  [0, true, 1, 0],
  [-5, true, 1, 0],
  [null, true, 1, 20],
  [null, null, 1, 0],
  [50, null, 0.3, 3],
])('blur %s, switched on %s, at scale %s: radius %s', (imgBlur, isBlur, scale, radius) => {
  expect(getWallpaperBlurRadius({ imgBlur, isBlur }, scale)).toBe(radius);
});
