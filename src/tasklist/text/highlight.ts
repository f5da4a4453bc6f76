// Where keywords stand in a text, whatever their case.

interface TextRun {
  text: string;
  isMatch: boolean;
}

/** `i` and no lower-casing: that would change the length of some texts, and with it every place in them. */
const matcher = (word: string) => new RegExp(`(${word.replace(/[\\^$.*+?()[\]{}|/]/g, '\\$&')})`, 'iu');

/** What an earlier word has matched is not searched for the later ones. */
export const highlightRuns = (text: string, words: readonly string[]): TextRun[] =>
  words
    .filter(Boolean)
    .reduce<TextRun[]>(
      (runs, word) => runs.flatMap((run) => (run.isMatch ? run : splitRun(run.text, word))),
      [{ text, isMatch: false }],
    );

/** Every second part is what the group of the expression has matched. */
const splitRun = (text: string, word: string): TextRun[] =>
  text
    .split(matcher(word))
    .map((part, index) => ({ text: part, isMatch: index % 2 === 1 }))
    .filter((run) => run.text !== '');

/** Place of the first match of any word, -1 without one. */
function findFirst(text: string, words: readonly string[]): number {
  const places = words.filter(Boolean).map((word) => text.search(matcher(word)));
  const first = Math.min(...places.filter((place) => place >= 0));
  return first === Infinity ? -1 : first;
}

/** Characters that surely fill the lines of an excerpt before its match, and the rest of the match's own line. */
const BEFORE = 320;
const AFTER = 100;
/** Characters that every line has room for, in the narrowest window. */
const SHORTEST_LINE = 16;

/** Whether the first match shows within so many lines, or there is none: then nothing has to be laid out. */
export function isSurelyInSight(text: string, words: readonly string[], limit: number): boolean {
  const first = findFirst(text, words);
  return first < 0 || (first < (limit - 1) * SHORTEST_LINE && !text.slice(0, first).includes('\n'));
}

/** The part of a long text that has to be laid out to find the lines up to its first match. */
export function partAroundMatch(text: string, words: readonly string[]): string {
  const first = Math.max(0, findFirst(text, words));
  return text.slice(Math.max(0, first - BEFORE), first + AFTER);
}

/** Index of the line with the first match of any word, -1 without one. `lines` are those of the text as laid out. */
export function findKeywordLineIndex(
  lines: readonly string[],
  text: string,
  words: readonly string[],
): number {
  const first = findFirst(text, words);
  if (first < 0) return -1;
  let end = 0;
  const index = lines.findIndex((line) => (end += line.length) > first);
  return index < 0 ? lines.length - 1 : index;
}

/** The lines up to the first match, when it would not show within `limit` lines; else null. */
export function excerptWithMatch(
  lines: readonly string[],
  text: string,
  words: readonly string[],
  limit: number,
): string | null {
  const index = findKeywordLineIndex(lines, text, words);
  if (index < limit) return null;
  // One line less: the dots before the excerpt take one.
  const count = Math.max(1, limit - 1);
  return lines
    .slice(index - count + 1, index + 1)
    .join('')
    .trimEnd();
}
