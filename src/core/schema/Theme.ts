// Colours and wallpapers: built-in, official, from the market or the user's own.
import type { ThemeColors } from '#core/ports.ts';
import { model } from '#platform/objectdb/model.ts';
import { bool, date, dictionary, int, list, objectId, opt, text } from '#platform/objectdb/schema.ts';
import { bookkeeping, looseStamps, owned } from './bookkeeping.ts';

export class Theme extends model('Theme', {
  _id: objectId,
  /** "pure" (built-in), "official" or "custom". */
  type: text,
  title: opt(text),
  colors: dictionary<Partial<ThemeColors>>(),
  phoneImg: opt(text),
  padImg: opt(text),
  padLandImg: opt(text),
  webImg: opt(text),
  isBlur: opt(bool),
  imgBlur: opt(int),
  /** Per cent, as is `cardOpacity`. */
  imgOpacity: opt(int),
  cardOpacity: opt(int),
  orderPriority: opt(int),
  isDark: opt(bool),
  coverImg: opt(text),
  category: opt(text),
  tags: list(text),
  isNewArrival: opt(bool),
  publishStatus: opt(text),
  publishedAt: opt(date),
  /** The market theme that a custom one was copied from. */
  originThemeId: opt(objectId),
  ...owned,
  ...looseStamps,
  ...bookkeeping,
}) {}

declare module '#platform/objectdb/schema.ts' {
  interface Classes {
    Theme: Theme;
  }
}
