/*
 * Pins down which colour texts a user may type and how gaps in a palette are filled.
 */
import { expect, test } from 'vitest';
import { isValidHexColor, vaildColorComplite } from './EditedTheme.ts';

test('a typed colour has three or six digits and no alpha', () => {
  const texts = ['#abc', '#A1B2C3', '#A1B2C3FF', 'A1B2C3', '#GGGGGG', '#ab'];
  expect(texts.filter(isValidHexColor)).toEqual(['#abc', '#A1B2C3']);
});

test('an older palette gets the roles that it lacks, and keeps its own', () => {
  // lightGray and midGray are absent and get fixed greys, whereas bgSecondary takes bg.
  expect(vaildColorComplite({ bg: '#FEF4F6', bgTertiary: '', tips2: '#123456' })).toEqual({
    bg: '#FEF4F6',
    bgSecondary: '#FEF4F6',
    bgTertiary: '#FEF4F6',
    tips2: '#123456',
    lightGray: '#E0E0E0',
    midGray: '#a0a0a0',
  });
});
