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
