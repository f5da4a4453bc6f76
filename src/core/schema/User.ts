// An account. The server delivers it; one record a user.
import { palettes, type ThemeColors } from '#core/ports.ts';
import { model } from '#platform/objectdb/model.ts';
import { bool, int, objectId, opt, text } from '#platform/objectdb/schema.ts';
import { bookkeeping, looseStamps } from './bookkeeping.ts';

export class User extends model('User', {
  _id: objectId,
  name: text,
  phone: opt(text),
  password: opt(text),
  /** An address, or the key of a built-in avatar. */
  profilePicUrl: opt(text),
  /** False for a visitor. */
  isFormal: bool,
  /** Id of a built-in palette. */
  theme: opt(int),
  apple_userId: opt(text),
  wxUnionId: opt(text),
  wxOpenId: opt(text),
  email: opt(text),
  owner_id: opt(text),
  app_version: opt(text),
  perferenceId: opt(text),
  role: opt(int),
  disabled: opt(bool),
  ...looseStamps,
  ...bookkeeping,
}) {
  getTheme(isDark = false): ThemeColors {
    return palettes.getPalette(this.theme, isDark);
  }
}

declare module '#platform/objectdb/schema.ts' {
  interface Classes {
    User: User;
  }
}
