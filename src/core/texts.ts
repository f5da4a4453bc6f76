// Texts that come from outside, and one that others may see.
import { GlobalConst } from './shared/GlobalConst.ts';

/** What is no text counts as missing. */
export const textOf = (value: unknown): string => (typeof value === 'string' ? value : '');

/** A part of a link without its "%" codes; as it stands where they make no sense. */
export function decodeOrKeep(part: string): string {
  try {
    return decodeURIComponent(part);
  } catch {
    return part;
  }
}

/** A phone number as others may see it over the user's shoulder: "138****5678". Developer mode shows it whole. */
export const hideMiddleDigits = (text: string): string =>
  GlobalConst.showTestModal ? text : `${text.slice(0, 3)}****${text.slice(-4)}`;

/** The first characters, counted in 16-bit units. Half of an emoji is left out: it would show as "�". */
export function cutText(text: string, length: number): string {
  const cut = text.slice(0, length);
  return cut.length < text.length && /[\uD800-\uDBFF]$/.test(cut) ? cut.slice(0, -1) : cut;
}

/** A longer text ends in "…" after so many characters. */
export const shorten = (text: string, length: number): string =>
  text.length > length ? `${cutText(text, length)}…` : text;
