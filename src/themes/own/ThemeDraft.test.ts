/*
 * Runs ThemeDraft against a test database that is opened anew for each test. Drafts are opened
 * with a dark active theme and start following the database at once, so a write made beside them
 * plays the part of a sync. The tests then compare three things: the theme in the draft, its
 * flags, and the themes that are stored. Toasts go to mocks, which show what the user was told
 * after a save.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { toast } from '#core/ports.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { Theme } from '#core/schema/Theme.ts';
import { openTestRealm, type TestRealm } from '#core/testing/openTestRealm.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import { LiveColors } from '#themes/edited/LiveColors.ts';
import { generateLightTheme } from '#ui/theme/generateTheme.ts';
import { THEME_BLUE, THEME_MAIN_DARK } from '#ui/theme/palettes.ts';
import { makeThemeI } from '#ui/theme/ThemeRecord.ts';
import { openThemeDraft, type ThemeDraft } from './ThemeDraft.ts';
import { createThemeDoc, deleteThemeDoc, queryThemeDocFromId, updateThemeFromId } from './themeDocs.ts';

const dark = makeThemeI(THEME_MAIN_DARK, true);
const error = vi.fn();
const success = vi.fn();
let opened: TestRealm;

beforeEach(async () => {
  vi.clearAllMocks();
  toast.fill({ error, success, info: vi.fn() });
  opened = await openTestRealm();
});

/**
 * Only for starts that give a draft: the ! hides the null of a theme that does not exist, and
 * draft.start would throw on it. Such a case calls openThemeDraft itself.
 */
function open(start?: Parameters<typeof openThemeDraft>[2]): ThemeDraft {
  const draft = openThemeDraft(opened, dark, start)!;
  draft.start();
  return draft;
}

/** As if a sync had brought it. */
async function receive<Result>(change: () => Result): Promise<Result> {
  const result = opened.realm.write(change);
  // Gives subscribers one turn of the microtask queue to hear of the write, so that a test can
  // look at the draft right after awaiting this.
  await Promise.resolve();
  return result;
}

const receiveTheme = async (title: string) =>
  (await receive(() => createThemeDoc({ _id: newObjectId(), title, colors: THEME_BLUE })))._id;

const stored = () => activeObjects(opened.realm, Theme).items;

test('a new theme begins with the active one, is saved once it was changed, and then put on', async () => {
  const draft = open();
  expect(draft).toMatchObject({ isStored: false, isUnsaved: false, isWorn: false });
  expect(draft.theme).toMatchObject({ title: '个性主题', colors: THEME_MAIN_DARK, isDark: true });

  // The title is emptied on purpose: an empty one is saved as it is, and the default title given
  // at the opening does not come back.
  draft.change((theme) => ({ ...theme, title: '', phoneImg: 'https://a/b.jpg' }));
  // Another theme arrives while this one is not stored yet. The draft updates, finds nothing under
  // its own id, and must keep the changes. This theme is also stored first, which is why the saved
  // draft is at index 1 below.
  await receiveTheme('别的主题');
  draft.switchBlur(true);
  expect(draft).toMatchObject({ isStored: false, isUnsaved: true });
  await draft.save();
  expect(success).toHaveBeenLastCalledWith({ text1: '保存成功' });
  expect(draft).toMatchObject({ isStored: true, isUnsaved: false });
  expect(stored()[1]).toMatchObject({
    _id: draft.theme._id,
    type: 'custom',
    title: '',
    colors: THEME_MAIN_DARK,
    phoneImg: 'https://a/b.jpg',
    cardOpacity: 80,
    imgBlur: 50,
    createdBy: opened.user,
  });

  // The theme is dark, so its id goes into darkThemeId and themeId stays null.
  expect(draft.apply()).toBe(true);
  await Promise.resolve();
  expect(draft.isWorn).toBe(true);
  expect(opened.preference).toMatchObject({ themeId: null, darkThemeId: draft.theme._id });

  draft.change((theme) => ({ ...theme, phoneImg: null }));
  await draft.save();
  expect(success).toHaveBeenLastCalledWith({ text1: '修改成功' });
  expect(stored()[1]!.phoneImg).toBeNull();
});

test('the stored theme is followed in all that the user has not changed; what was changed back needs no saving', async () => {
  const themeId = await receiveTheme('晨');
  const draft = open({ themeId });
  // The user has not touched the title, so the stored one replaces it and nothing needs saving.
  await receive(() => updateThemeFromId(themeId, { title: '黄昏' }));
  expect(draft).toMatchObject({ isUnsaved: false, theme: { title: '黄昏' } });

  draft.change((theme) => ({ ...theme, title: '夜' }));
  // Both sides have changed something. The title of the user stays, the two fields from the sync
  // come in beside it, and only the title makes the draft unsaved.
  await receive(() => updateThemeFromId(themeId, { isDark: true, phoneImg: 'https://a/b.jpg' }));
  expect(draft).toMatchObject({
    isUnsaved: true,
    theme: { title: '夜', isDark: true, phoneImg: 'https://a/b.jpg' },
  });

  // null and an empty address count as false and as no wallpaper when contents are compared, so
  // these values alone are no difference.
  await receive(() => updateThemeFromId(themeId, { isDark: null, phoneImg: '' }));
  draft.change((theme) => ({ ...theme, title: '黄昏' }));
  draft.switchBlur(true);
  expect(draft.isUnsaved).toBe(true);
  // Switching on sets a blur of 50, switching off sets 0. The stored theme has no blur, which is
  // also read as 0, so the two are equal again.
  draft.switchBlur(false);
  expect(draft.isUnsaved).toBe(false);
});

test('the colour sheet keeps what was chosen in it, and no colour that another device has replaced meanwhile', async () => {
  const themeId = await receiveTheme('晨');
  const draft = open({ themeId });
  // The sheet is made with the colours from before the sync. With nothing chosen in it, keepIn
  // must leave the new colours alone; later it brings in just the one that was set.
  const sheet = new LiveColors(draft.theme, dark.colors);
  const colors = generateLightTheme('#123456');
  await receive(() => updateThemeFromId(themeId, { colors }));
  draft.change(sheet.keepIn);
  expect(draft.isUnsaved).toBe(false);
  sheet.set({ title: '#204060' });
  draft.change(sheet.keepIn);
  expect(draft.theme.colors).toEqual({ ...colors, title: '#204060' });
});

test('a theme that another device deletes stays in the open editor, which can save it anew', async () => {
  const themeId = await receiveTheme('晨');
  const draft = open({ themeId });
  await receive(() => deleteThemeDoc(queryThemeDocFromId(themeId)!));
  expect(draft).toMatchObject({ isStored: false, isUnsaved: true, theme: { title: '晨' } });
  // The id cannot be opened any more, while the draft that was open before lives on. Its save
  // finds no document to update and creates one.
  expect(openThemeDraft(opened, dark, { themeId })).toBeNull();
  await draft.save();
  expect(success).toHaveBeenCalledWith({ text1: '保存成功' });
  expect(stored()).toMatchObject([{ title: '晨' }]);

  // remove marks the draft before it deletes, so the draft ignores the change that follows, and
  // its flags stay as they were.
  draft.remove();
  expect(stored()).toEqual([]);
  // The page that leaves looks as before.
  expect(draft).toMatchObject({ isStored: true, isUnsaved: false });
});

test.each([
  [
    'the database refuses',
    () =>
      vi.spyOn(opened.realm, 'write').mockImplementationOnce(() => {
        throw new Error('closed');
      }),
  ],
  ['the disk is full', () => vi.spyOn(opened.realm, 'saved').mockResolvedValueOnce(false)],
])('when %s, the user hears it and can save again', async (_name, fail) => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const draft = open();
  draft.change((theme) => ({ ...theme, colors: generateLightTheme('#123456') }));
  // Comes after the draft is made, so that the single failure hits the save. It is then used up,
  // and the second save goes through.
  fail();
  await draft.save();
  expect(error).toHaveBeenCalledWith({ text1: '保存失败，请稍后重试' });
  expect(success).not.toHaveBeenCalled();
  // With a full disk the database has already taken the theme, so the contents are equal. The
  // draft is unsaved only because it remembers the failure.
  expect(draft).toMatchObject({ isUnsaved: true, theme: { colors: { main: '#123456' } } });
  await draft.save();
  expect(draft.isUnsaved).toBe(false);
  expect(stored()[0]!.colors.main).toBe('#123456');
});

test('a copy keeps where it came from', async () => {
  const originThemeId = newObjectId();
  const { title, isDark, phoneImg, cardOpacity, imgOpacity } = makeThemeI(THEME_BLUE);
  const look = {
    title,
    isDark,
    phoneImg,
    cardOpacity,
    imgOpacity,
    colors: { main: '#3F55EC', bg: '#EEF0FE' },
  };
  // isBlur without a strength becomes a blur of 50. The null of isDark replaces the dark style of
  // the active theme, and colours that the source lacks are filled in.
  const draft = open({ cloneFrom: { ...look, isBlur: true, imgBlur: null, originThemeId } });
  expect(draft.theme).toMatchObject({ title: '个性主题', isDark: null, imgBlur: 50 });
  expect(draft.theme.colors).toMatchObject({
    main: '#3F55EC',
    bgSecondary: '#EEF0FE',
    title: dark.colors.title,
  });
  draft.change((theme) => ({ ...theme, title: '海' }));
  await draft.save();
  // The origin is kept beside the theme in the draft, and is written when the document is created.
  expect(stored()).toMatchObject([{ title: '海', originThemeId }]);
});
