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
  let isInText = false;
  for (let at = 0; at < content.length; at += 1) {
    const byte = content[at]!;
    if (isInText) {
      if (byte === BACKSLASH) at += 1;
      else if (byte === QUOTE) isInText = false;
    } else if (byte === QUOTE) {
      isInText = true;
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
