// Whether JSON from outside may be read. A few bytes can make a value of fifty times their size, and what is nested a
// million times deep takes seconds: both must show before anything is made of them.

/** A hundred tasks with all their properties make five thousand; with long check lists, a hundred thousand. */
const MOST_VALUES = 300_000;
const DEEPEST = 100;

const [QUOTE, BACKSLASH, COMMA] = Buffer.from('"\\,') as unknown as [number, number, number];
const OPENING = Buffer.from('{[');
const CLOSING = Buffer.from('}]');

export function isModestJson(content: Uint8Array): boolean {
  let values = 1;
  let depth = 0;
  for (let at = 0; at < content.length; at += 1) {
    const byte = content[at]!;
    if (byte === QUOTE) {
      at = endOfText(content, at);
    } else if (byte === COMMA) {
      values += 1;
    } else if (byte === OPENING[0] || byte === OPENING[1]) {
      values += 1;
      depth += 1;
    } else if (byte === CLOSING[0] || byte === CLOSING[1]) {
      depth -= 1;
    }
    if (values > MOST_VALUES || depth > DEEPEST) return false;
  }
  return true;
}

/** Nearly all bytes of a long upload are texts: a loop of their own passes them several times as fast. */
function endOfText(content: Uint8Array, start: number): number {
  let at = start + 1;
  while (at < content.length && content[at] !== QUOTE) at += content[at] === BACKSLASH ? 2 : 1;
  return at;
}
