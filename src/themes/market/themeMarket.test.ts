/*
 * Applies official themes, and fetches missing ones, against a test run whose answer function
 * plays the server. Before each test a new run gets a preference with OTHER in the light slot and
 * nothing in the dark one. The outcome is then read from the two slots, the stored themes and the
 * questions that were asked.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { API_PATHS } from '#core/api/apiPaths.ts';
import { Preference } from '#core/schema/Preference.ts';
import { Theme } from '#core/schema/Theme.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import { openTestRun, type TestRun } from '#sync/testing/openTestRun.ts';
import { applyOfficialTheme, applyOfficialThemeSet, ensureAppliedOfficialThemes } from './themeMarket.ts';

/**
 * Shaped like object ids, because the readers refuse a theme whose _id is none.
 */
const [DAY, NIGHT, OTHER] = ['a'.repeat(24), 'b'.repeat(24), 'c'.repeat(24)];
const theme = (_id: string, values: object = {}) => ({
  _id,
  type: 'official',
  title: '远山',
  colors: { main: '#5471C9' },
  updatedAt: '2025-03-07T00:00:00.000Z',
  ...values,
});
const FAILED = { success: false, message: '应用失败，请稍后重试' };

let run: TestRun;
let preference: Preference;

beforeEach(async () => {
  vi.spyOn(console, 'log').mockImplementation(() => {});
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  vi.spyOn(console, 'error').mockImplementation(() => {});
  run = await openTestRun();
  preference = run.create(Preference, { themeId: OTHER, diaryPassword: 'digest' });
});

const slots = () => [preference.themeId, preference.darkThemeId ?? null];
const storedIds = () => run.database.objects(Theme).items.map(({ _id }) => _id);

// A field other than the two slots is read as null, so in the last row isDark decides, as if no
// slot had been named.
test.each([
  ['a light theme fills the light slot', { theme: theme(DAY) }, [DAY, null]],
  ['a dark one the dark slot', { theme: theme(DAY, { isDark: true }) }, [OTHER, DAY]],
  ['unless the server names a slot', { theme: theme(DAY, { isDark: true }), field: 'themeId' }, [DAY, null]],
  ['or another id for it', { theme: theme(DAY), themeId: NIGHT }, [NIGHT, null]],
  ['no other setting can be named', { theme: theme(DAY), field: 'diaryPassword' }, [DAY, null]],
])('%s', async (_, reply, expected) => {
  run.answer = () => reply;
  expect(await applyOfficialTheme(DAY, run)).toEqual({ success: true });
  expect(slots()).toEqual(expected);
  expect(preference.diaryPassword).toBe('digest');
  // Holds for the row with NIGHT too: the reply's themeId goes into the slot alone, and the record
  // keeps its own _id.
  expect(storedIds()).toEqual([DAY]);
  expect(run.questions).toEqual([
    { path: API_PATHS.POST_THEME_MARKET_APPLY, body: { themeId: DAY, skipPreference: true } },
  ]);
});

test('a set fills both slots, also beside a newer copy of one of its themes', async () => {
  // Later than the updatedAt of the reply, so this copy keeps its title, while the slot is pointed
  // at it all the same.
  const updatedAt = new Date('2026-01-01');
  run.database.write(() =>
    run.database.create(Theme, { _id: DAY, type: 'official', title: '新', colors: {}, updatedAt }),
  );
  run.answer = () => ({ light: theme(DAY), dark: theme(NIGHT, { isDark: true }) });
  expect(await applyOfficialThemeSet('set', run)).toEqual({ success: true });
  expect(slots()).toEqual([DAY, NIGHT]);
  expect(run.database.find(Theme, DAY)!.title).toBe('新');
  expect(run.database.find(Theme, NIGHT)!.syncInfo).toMatchObject({ status: 1 });
});

test('what fails changes nothing, and says why', async () => {
  // Without its dark half the reply can't be read, and as the server gave no message the general
  // one is used.
  run.answer = () => ({ light: theme(DAY) });
  expect(await applyOfficialThemeSet('set', run)).toEqual(FAILED);

  run.answer = () => {
    throw '服务器异常';
  };
  expect(await applyOfficialTheme(DAY, run)).toEqual({ success: false, message: '服务器异常' });

  // The reader checks no more than the _id of these records, so the bad date comes to light only
  // inside the write. That throws before the slots are set, and the light theme isn't kept either.
  run.answer = () => ({ light: theme(DAY), dark: theme(NIGHT, { updatedAt: 'gestern' }) });
  await expect(applyOfficialThemeSet('set', run)).rejects.toThrow('updatedAt');
  expect(slots()).toEqual([OTHER, null]);

  run.answer = () => ({ theme: theme(DAY) });
  // Without a preference there are no slots to fill, so even a good reply is turned down before
  // its theme is stored.
  run.database.write(() => run.database.delete(preference));
  expect(await applyOfficialTheme(DAY, run)).toEqual(FAILED);
  expect(storedIds()).toEqual([]);
});

test('an answer that comes after the account has changed reaches nobody', async () => {
  run.answer = () => {
    run.isSignedIn = false;
    return { theme: theme(DAY), themes: [theme(OTHER)] };
  };
  expect(await applyOfficialTheme(DAY, run)).toBeNull();
  // The second call has to start signed in as well; its answer signs out again while it is under
  // way.
  run.isSignedIn = true;
  await ensureAppliedOfficialThemes(run);
  expect(storedIds()).toEqual([]);
});

/** The themes for which the server was asked. */
const askedFor = async (current: TestRun) => {
  current.questions.length = 0;
  // The first call marks itself as running before it waits for anything, so the second returns at
  // once and asks nothing.
  await Promise.all([ensureAppliedOfficialThemes(current), ensureAppliedOfficialThemes(current)]);
  return current.questions.map(({ body }) => body.themeIds);
};

test('themes in the slots that are missing here are fetched, each once for a database', async () => {
  const fill = (themeId: string, darkThemeId: string) =>
    run.database.write(() => Object.assign(preference, { themeId, darkThemeId }));

  fill(DAY, DAY);
  // An answer that can't be read doesn't count as one: DAY isn't noted as asked, and the next call
  // tries it again.
  run.answer = () => null;
  expect(await askedFor(run)).toEqual([[DAY]]);
  run.answer = () => ({ themes: [theme(DAY)] });
  expect(await askedFor(run)).toEqual([[DAY]]);
  expect(storedIds()).toEqual([DAY]);

  fill(DAY, NIGHT);
  // This one can be read and holds no themes, so NIGHT is noted as asked and not requested again,
  // though it is still missing here.
  run.answer = () => ({});
  expect(await askedFor(run)).toEqual([[NIGHT]]);
  expect(await askedFor(run)).toEqual([]);
  fill(DAY, 'pink');
  expect(await askedFor(run)).toEqual([]);

  // What was asked is remembered by database, so a new one asks for NIGHT once more.
  const afterReset = await openTestRun();
  afterReset.create(Preference, { _id: newObjectId(), themeId: NIGHT });
  expect(await askedFor(afterReset)).toEqual([[NIGHT]]);
});
