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

interface Match {
  start: number;
  end: number;
}

/** The first match of any word. */
function findFirst(text: string, words: readonly string[]): Match | null {
  const matches = words.filter(Boolean).flatMap((word): Match[] => {
    const found = matcher(word).exec(text);
    return found ? [{ start: found.index, end: found.index + found[0].length }] : [];
  });
  return matches.toSorted((a, b) => a.start - b.start)[0] ?? null;
}

/** Characters that surely fill the lines of an excerpt before its match, and the rest of the match's own line. */
const BEFORE = 320;
const AFTER = 100;
/** Characters that every line has room for, in the narrowest window. */
const SHORTEST_LINE = 16;
/** Characters that give way to the dots at the end of the last line in sight. */
const UNDER_DOTS = 1;

/** Whether the first match shows within so many lines, or there is none: then nothing has to be laid out. */
export function isSurelyInSight(text: string, words: readonly string[], limit: number): boolean {
  const first = findFirst(text, words);
  return !first || (first.end < (limit - 1) * SHORTEST_LINE && !text.slice(0, first.start).includes('\n'));
}

/** The part of a long text that has to be laid out to find the lines up to its first match. */
export function partAroundMatch(text: string, words: readonly string[]): string {
  const { start, end } = findFirst(text, words) ?? { start: 0, end: 0 };
  return text.slice(Math.max(0, start - BEFORE), end + AFTER);
}

/** Index of the line with this character; of the last one when the lines end before it. */
function lineAt(lines: readonly string[], place: number): number {
  let end = 0;
  const index = lines.findIndex((line) => (end += line.length) > place);
  return index < 0 ? lines.length - 1 : index;
}

/** The lines up to the end of the first match, when all of it would not show within `limit` lines; else null. */
export function excerptWithMatch(
  lines: readonly string[],
  text: string,
  words: readonly string[],
  limit: number,
): string | null {
  const match = findFirst(text, words);
  if (!match || lineAt(lines, match.end - 1 + UNDER_DOTS) < limit) return null;
  const last = lineAt(lines, match.end - 1);
  // One line less: the dots before the excerpt take one.
  const count = Math.max(1, limit - 1);
  return lines
    .slice(Math.min(lineAt(lines, match.start), last - count + 1), last + 1)
    .join('')
    .trimEnd();
}
