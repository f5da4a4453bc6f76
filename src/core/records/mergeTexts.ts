// Two devices change a longer text before they hear of each other: what each has added stays, what each has deleted goes. Chinese
// has no blanks between words, so texts are compared clause by clause, and letter by letter only where both have changed the same.
import { diff3Merge } from 'node-diff3';

/** With the sign before it, as in a list, or with the one that ends its sentence. */
const CLAUSE = /[\n、，；,;]*[^\n、，；,;。！？…!?]*[。！？…!?]*/gu;
const SIGNS = /[\s、，；,;。！？…!?]+/gu;

/** Texts of the same few words over and over would keep the server busy for seconds. */
const MOST_CLAUSES = 3000;

const clausesOf = (text: string): string[] => text.match(CLAUSE)!.filter(Boolean);

/** `before` is what both began with. Where both have added something at the same place, that of `there` comes first. */
export function mergeTexts(before: string, there: string, here: string): string {
  if (there === before || there === here) return here;
  if (here === before) return there;
  const [o, a, b] = [before, there, here].map(clausesOf) as [string[], string[], string[]];
  const isTooLong = Math.max(o.length, a.length, b.length) > MOST_CLAUSES;
  const merged = (isTooLong ? [{ conflict: { o, a, b }, ok: undefined }] : diff3Merge(a, o, b))
    .map(({ ok, conflict }) => (ok ? ok.join('') : mergeClauses(conflict.o, conflict.a, conflict.b)))
    .join('');
  // The first item of a list has gone.
  return merged.replace(/^[、，；,;\n]+/u, '');
}

function mergeClauses(before: string[], there: string[], here: string[]): string {
  const text = before.join('');
  const changes = [there, here].map((clauses) => findChange(text, clauses.join('')));
  const [first, second] = changes.toSorted((one, other) => one.from - other.from || one.to - other.to);
  const { from, to } = second!;
  const [start, rest] = [text.slice(0, first!.from), text.slice(to)];
  if (first!.from === to) {
    // In the middle of a word it would tear both apart.
    const isBetweenWords = !start || !rest || /^[\s\p{P}]/u.test(rest) || /[\s\p{P}]$/u.test(start);
    const [added, alsoAdded] = changes.map((change) => clausesOf(change.added));
    if (isBetweenWords) return start + joinClauses([], added!, alsoAdded!) + rest;
  } else if (first!.to <= from) {
    return start + first!.added + text.slice(first!.to, from) + second!.added + rest;
  }
  return joinClauses(before, there, here);
}

/** Those that one of them has added, and those that both have kept. What both have added stands there once. */
function joinClauses(before: string[], there: string[], here: string[]): string {
  const [isOld, isThere, isHere] = [before, there, here].map((clauses) => {
    const known = new Set(clauses.map(wordsOf));
    return (clause: string) => /\p{L}/u.test(clause) && known.has(wordsOf(clause));
  });
  const first = there.filter((clause) => isHere!(clause) || !isOld!(clause)).join('');
  const second = here.filter((clause) => !isThere!(clause) && !isOld!(clause)).join('');
  const isParted = !first || !second || /[\s\p{P}]$/u.test(first) || /^[\s\p{P}]/u.test(second);
  return first + (isParted ? '' : '\n') + second;
}

const wordsOf = (clause: string): string => clause.replaceAll(SIGNS, '');

/** Numbers, times and foreign words count as one sign: of 14点 and 19点, both made of 9点, nobody wants 114点. */
const SIGN = /[\p{N}\p{Script=Latin}]+(?:[.:/'’-][\p{N}\p{Script=Latin}]+)*|./gsu;

/** The one stretch of `before` that has become another. */
function findChange(before: string, after: string): { from: number; to: number; added: string } {
  const [old, now]: [string[], string[]] = [before.match(SIGN) ?? [], after.match(SIGN) ?? []];
  const shorter = Math.min(old.length, now.length);
  let start = 0;
  while (start < shorter && old[start] === now[start]) start += 1;
  let end = 0;
  while (end < shorter - start && old.at(-1 - end) === now.at(-1 - end)) end += 1;
  const from = old.slice(0, start).join('').length;
  return {
    from,
    to: from + old.slice(start, old.length - end).join('').length,
    added: now.slice(start, now.length - end).join(''),
  };
}
