/*
 * Checks which parts of a text are marked as matches, and which lines are kept when the first
 * match would be out of sight.
 */
import { expect, test } from 'vitest';
import { excerptWithMatch, highlightRuns } from './highlight.ts';

/** Matches in brackets. */
const marked = (text: string, words: string[]) =>
  highlightRuns(text, words)
    .map((run) => (run.isMatch ? `[${run.text}]` : run.text))
    .join('');

// In "abcb" the word "ab" matches first, so "b" is sought only in the remaining "cb".
test.each([
  ['Buy MILK', ['milk'], 'Buy [MILK]'],
  ['abcb', ['ab', 'b'], '[ab]c[b]'],
  ['aaaa', ['aa'], '[aa][aa]'],
  ['1+1 (a)', ['', '+', '(a)'], '1[+]1 [(a)]'],
  ['İstanbul 买牛奶', ['牛奶'], 'İstanbul 买[牛奶]'],
  ['nothing', [], 'nothing'],
])('%s with %j', (text, words, expected) => expect(marked(text, words)).toBe(expected));

const LINES = Array.from({ length: 10 }, (_, index) => `line ${index} `);
const TEXT = LINES.join('');

test.each([
  ['LINE 6', 3, 'line 5 line 6'],
  ['line 4', 1, 'line 4'],
  ['line 2', 3, null],
  ['line 2 ', 3, 'line 1 line 2'],
  ['2 line 3', 3, 'line 2 line 3'],
  ['4 line 5', 1, 'line 4 line 5'],
  ['missing', 3, null],
  ['', 3, null],
])('a match of "%s" within %d lines', (word, limit, expected) =>
  expect(excerptWithMatch(LINES, TEXT, [word], limit)).toBe(expected),
);

test('the earliest match of all words counts; beyond the known lines it is the last', () => {
  expect(excerptWithMatch(LINES, TEXT, ['8', '3'], 1)).toBe('line 3');
  expect(excerptWithMatch(['line'], TEXT, ['9'], 1)).toBeNull();
});
