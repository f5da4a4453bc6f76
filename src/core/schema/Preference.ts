// All settings of a user. The server creates the one record, the app only changes it.
import { model } from '#platform/objectdb/model.ts';
import { bool, int, list, objectId, opt, text } from '#platform/objectdb/schema.ts';
import { bookkeeping, looseStamps, owned } from './bookkeeping.ts';

export class Preference extends model('Preference', {
  _id: objectId,
  completeSound: opt(text),
  firstPage: opt(text),
  homeBg: opt(text),
  tabfeedback: opt(bool),
  disableCompleteSound: opt(bool),
  disableTaskStatusChangeFeedback: opt(bool),
  homeBanner: list(text),
  themeId: opt(text),
  darkThemeId: opt(text),
  /** "light", "dark", "auto", "schedule" or "solar". */
  themeMode: opt(text),
  /** "HH:mm", as is `themeDarkAt`. */
  themeLightAt: opt(text),
  themeDarkAt: opt(text),
  version: opt(text),
  platform: opt(text),
  /** A digest; empty while the diary has no lock. */
  diaryPassword: opt(text),
  diaryBiometricEnabled: opt(bool),
  diaryLockTimeoutMinutes: opt(int),
  /** The three switches count as on while missing. */
  showEisenhowerInDrawer: opt(bool),
  showAnniversaryInDrawer: opt(bool),
  showDiaryCardInTaskList: opt(bool),
  /** 1 Monday, 0 Sunday, 6 Saturday. */
  weekStartDay: opt(int),
  taskCreatedAsc: opt(bool),
  ...owned,
  ...looseStamps,
  ...bookkeeping,
}) {}

declare module '#platform/objectdb/schema.ts' {
  interface Classes {
    Preference: Preference;
  }
}
