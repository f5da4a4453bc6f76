// Two devices change a longer text before they hear of each other: what each has added stays, what each has deleted goes. A statement that
// nobody has made would be worse than a lost one (爸爸买菜, of 爸爸做饭 and 妈妈买菜): where both have reworded one, both stay.
import { LCS } from 'node-diff3';

/** A statement, or a clause of one. */
interface Part {
  /** What stands before it, with its number in a list. */
  signs: string;
  words: string;
}

/** What a version has made of an old part. */
interface Place {
  kept?: Part;
  /** Before it, or in its place. */
  added: Part[];
}

/** Signs in quotes and brackets part nothing. */
const partedBy = (signs: string) =>
  new RegExp(
    String.raw`((?:\n|(?:${signs})(?![^（“「\n]{0,50}[）”」]))[\s、，；。,]*` +
      String.raw`(?:(?<=\n)\p{N}{1,2}[.、．)）] *(?![\s、，；。,\p{N}]))?)`,
    'u',
  );

/** Sentences, and items of a list: a 、 in a sentence with a ， parts no items. */
const STATEMENTS = partedBy(
  String.raw`[；。]|(?<=[！？!?])(?=\p{Script=Han})|、(?<!，[^；。\n）”」]{0,30})(?![^；。\n（“「]{0,30}，)`,
);
const CLAUSES = partedBy(String.raw`[、；。，]|,(?![!-~])|[ \u3000](?=\p{Script=Han})`);
const SIGNS = /^[\s、，；。,]+/u;

/** Signs. The server merges too, and everybody waits meanwhile: of longer texts both stand there whole. */
const LONGEST = 30_000;

/** `before` is what both began with. Where both have added something at the same place, that of `there` comes first. */
export function mergeTexts(before: string, there: string, here: string): string {
  if (there === before || there === here) return here;
  if (here === before) return there;
  if (Math.max(before.length, there.length, here.length) > LONGEST) return joinWhole(before, there, here);
  // Of a text that one has deleted, only what the other has added stays.
  const parting = there && here ? STATEMENTS : CLAUSES;
  return merge(before, there, here, parting) ?? merge(before, there, here, STATEMENTS)!;
}

/** Whoever goes on writing once both stand there goes on in their own. */
function joinWhole(before: string, there: string, here: string): string {
  if (there.endsWith(`\n${before}`)) return there.slice(0, there.length - before.length) + here;
  if (there.startsWith(`${before}\n`)) return here + there.slice(before.length);
  return `${there}\n${here}`;
}

/** null: clauses of both would make a statement that nobody has made. */
function merge(before: string, there: string, here: string, parting: RegExp): string | null {
  const old = partsOf(before, parting);
  const placesThere = follow(old, partsOf(there, parting));
  const placesHere = follow(old, partsOf(here, parting));
  const news = findNews(placesThere, placesHere);
  const isNew = (part?: Part) => part !== undefined && news.has(part);
  const isReworded = ({ kept, added }: Place) => !kept && isNew(added[0]);

  /** Who rewords a clause doesn't know what the other rewords, or adds beside it. */
  const isBlind = (some: Place[], others: Place[]) => {
    const isAlone = there && here && !others.some(isReworded);
    const isAdded = (index: number) => others[index]!.added.some(isNew);
    return some.some(
      (place, index) => isReworded(place) && (!isAlone || isAdded(index) || isAdded(index + 1)),
    );
  };
  if (parting === CLAUSES && (isBlind(placesThere, placesHere) || isBlind(placesHere, placesThere)))
    return null;

  const merged = old.flatMap(({ signs, words }, index) => {
    const [one, other] = [placesThere[index]!, placesHere[index]!];
    const [addedThere, addedHere] = [one.added, other.added.filter(isNew)];
    if (one.kept && other.kept) {
      const newSigns = [one.kept.signs, other.kept.signs].find((each) => each && each !== signs);
      return [...addedThere, ...addedHere, { signs: newSigns ?? signs, words }];
    }
    if (isReworded(one) && isReworded(other)) {
      const [[first, ...more], [second, ...others]] = [addedThere, addedHere];
      const joined = merge(words, first!.words, second!.words, CLAUSES);
      if (joined !== null) return [{ ...first!, words: joined }, ...more, ...others];
    }
    const added = other.kept ? [...addedHere, ...addedThere] : [...addedThere, ...addedHere];
    return added.length > 0 ? added : [{ signs, words: '' }];
  });
  return textOf(merged);
}

/** What only one of both says, between two old parts that both have kept. */
function findNews(there: Place[], here: Place[]): Set<Part> {
  let stretch = 0;
  const stretches = there.map(({ kept }, index) => (kept && here[index]!.kept ? stretch++ : stretch));
  const addedIn = (places: Place[]) =>
    places.flatMap(({ added }, index) =>
      added.map((part) => [`${stretches[index]} ${part.words}`, part] as const),
    );
  const newIn = (some: Place[], others: Place[]) => {
    const known = new Map(addedIn(others));
    return addedIn(some).flatMap(([key, part]) => (known.has(key) ? [] : part));
  };
  return new Set([...newIn(there, here), ...newIn(here, there)]);
}

/** The last one holds the signs at the end. Every version keeps it. */
function partsOf(text: string, parting: RegExp): Part[] {
  const pieces = `\n${text}\n`.split(parting);
  pieces[1] = pieces[1]!.slice(1);
  pieces[pieces.length - 2] = pieces.at(-2)!.slice(0, -1);
  return pieces.flatMap((signs, index) =>
    index % 2 ? { signs, words: pieces[index + 1]!.trimEnd() || '\n' } : [],
  );
}

/** A line that has lost its first part begins with the next one. */
function textOf(parts: Part[]): string {
  let text = '';
  let lineBreak = '';
  parts.forEach(({ signs, words }, index) => {
    if (words) {
      const isParted = SIGNS.test(signs) || /[！？!?]\p{Script=Han}$/u.test(text.slice(-1) + words[0]);
      const parted = isParted ? signs : (SIGNS.exec(parts[index + 1]?.signs ?? '')?.[0] ?? '\n') + signs;
      text += (parted.includes('\n') ? parted : lineBreak || parted) + words;
      lineBreak = '';
    } else if (signs.includes('\n')) lineBreak = signs;
  });
  return text
    .replace(SIGNS, '')
    .replaceAll(/(?<=[！？!?])。/gu, '')
    .trimEnd();
}

function follow(old: Part[], parts: Part[]): Place[] {
  const places: Place[] = [];
  for (let link = LCS(keysOf(old), keysOf(parts)); link.chain; link = link.chain) {
    const { buffer1index: index, buffer2index: found, chain } = link;
    const first = chain.buffer1index + 1;
    const added = parts.slice(chain.buffer2index + 1, found);
    // One in the place of each that is gone, and all that are left in that of the last.
    for (let gone = first; gone < index; gone++)
      places[gone] = { added: added.slice(gone - first, gone < index - 1 ? gone - first + 1 : undefined) };
    places[index] = { kept: parts[found]!, added: first < index ? [] : added };
  }
  return places;
}

/** More with the same words are told apart by their number: comparing each with each would take seconds. */
const MOST_ALIKE = 20;

function keysOf(parts: Part[]): string[] {
  const counts = new Map<string, number>();
  return parts.map(({ words }) => {
    const count = (counts.get(words) ?? 0) + 1;
    counts.set(words, count);
    return count > MOST_ALIKE ? `${words}\n${count}` : words;
  });
}
