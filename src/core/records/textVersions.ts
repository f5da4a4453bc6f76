// A long text is changed on two devices before they hear of each other. To tell what each has changed takes the version that both were
// made from: a device keeps its words until the server has what was made of them. And each version names those that went into it, so
// that an answer that was lost makes nobody's words stand there twice.
import type { MadeFrom } from '#core/schema/bookkeeping.ts';
import { longTextOf } from '#core/schema/recordParts.ts';
import { mergeTexts } from './mergeTexts.ts';
import { isGenerated, timesOf, type Version } from './timesOf.ts';

interface JoinedText {
  name: string;
  text: string;
  time: number;
  /** Later than in the arriving version. */
  isNew: boolean;
}

/** null when one version was made from the other, or when nobody knows what both were made from: then the later one wins. */
export function joinTexts(modelName: string, arriving: Version, stored: Version): JoinedText | null {
  const name = longTextOf(modelName);
  if (!name || !(name in arriving)) return null;
  const [made, other] = keptWords(arriving).length > 0 ? [arriving, stored] : [stored, arriving];
  const kept = keptWords(made);
  const [time, otherTime] = [timesOf(made)(name), timesOf(other)(name)];
  // The day of a series that nobody has touched follows its series.
  if (kept.length === 0 || isGenerated(Math.min(time, otherTime))) return null;
  const [key, otherKey] = [keyOf(made, name), keyOf(other, name)];
  const isKnown = key === otherKey || wentInto(otherKey, made) || wentInto(key, other);
  if (isKnown || otherTime < timeOf(kept[0]![0])) return null;

  const [, before] = kept.findLast(([each]) => wentInto(each, other)) ?? kept[0]!;
  const text = mergeTexts(before, textOf(other, name), textOf(made, name));
  const latest = Math.max(time, otherTime);
  const isLatest = time !== otherTime && text === textOf(time > otherTime ? made : other, name);
  const joinedAt = isLatest ? latest : latest + 1;
  return { name, text, time: joinedAt, isNew: joinedAt > timesOf(arriving)(name) };
}

const wentInto = (key: string, { madeFrom }: Version): boolean => Object.hasOwn(madeFrom ?? {}, key);

/** What went into a record's text, once it has changed from `before` to `after`. */
export function madeFromAfter(modelName: string, before: Version, after: object): MadeFrom {
  const name = longTextOf(modelName);
  const isBegun = keptWords(before).length > 0;
  return !name || isBegun || textOf(before, name) === textOf(after, name)
    ? (before.madeFrom ?? {})
    : withWordsOf(modelName, before, before);
}

/** What went into either. */
export const madeFromBoth = (modelName: string, arriving: Version, stored: Version): MadeFrom => {
  const name = longTextOf(modelName);
  if (!name) return {};
  const madeFrom = { [keyOf(stored, name)]: null, ...arriving.madeFrom, ...stored.madeFrom };
  return withWordsOf(modelName, { madeFrom }, arriving);
};

/** Of those that were sent in vain, the latest may have arrived. */
const MOST_KEPT = 4;

/** With the words of a version that the server has, or may have. */
export function withWordsOf(modelName: string, { madeFrom }: Version, known: Version): MadeFrom {
  const name = longTextOf(modelName);
  if (!name) return {};
  const after = { ...madeFrom, [keyOf(known, name)]: textOf(known, name) };
  const kept = keptWords({ madeFrom: after });
  return kept.length > MOST_KEPT ? { ...after, [kept[1]![0]]: null } : after;
}

export const withoutWords = (madeFrom: MadeFrom = {}): MadeFrom =>
  Object.fromEntries(Object.keys(madeFrom).map((key) => [key, null]));

/** Oldest first. */
export const keptWords = ({ madeFrom }: Version): [key: string, text: string][] =>
  Object.entries(madeFrom ?? {})
    .filter((entry): entry is [string, string] => entry[1] !== null)
    .toSorted(([one], [other]) => timeOf(one) - timeOf(other));

const textOf = (version: object, name: string) =>
  ((version as Record<string, unknown>)[name] ?? '') as string;

/**
 * When it was written, and a small sum of its letters: slow clocks may give two versions the same time. It stays when the words are gone,
 * and must not be enough to guess them by.
 */
function keyOf(version: Version, name: string): string {
  let sum = 0;
  const text = textOf(version, name);
  for (let place = 0; place < text.length; place++) sum = (sum * 31 + text.charCodeAt(place)) % 251;
  return `${timesOf(version)(name).toString(36)} ${sum}`;
}

const timeOf = (key: string): number => Number.parseInt(key, 36);
