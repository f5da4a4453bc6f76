// The theme in the editor: what the user has made of it so far, and how that stands to what is stored. A visit has one draft with
// one id, whatever a sync or the clock brings meanwhile.
import { makeAutoObservable, observableRef } from 'mobx';
import { AppLogger } from '#core/diagnostics/Logger.ts';
import { toast } from '#core/ports.ts';
import { toJSONPure } from '#core/records/plainData.ts';
import { deepEqual } from '#platform/objectdb/deepEqual.ts';
import { queryPreferenceDoc, updatePreferenceDoc } from '#core/records/preferenceDocs.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { Preference } from '#core/schema/Preference.ts';
import { Theme } from '#core/schema/Theme.ts';
import type { User } from '#core/schema/User.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import type { ThemeToClone } from '#services/RootRoutes.ts';
import { completeColors, type EditedTheme, vaildColorComplite } from '#themes/edited/EditedTheme.ts';
import { THEME_MAIN, THEME_MAIN_DARK } from '#ui/theme/palettes.ts';
import { makeThemeI, type ThemeRecord } from '#ui/theme/ThemeRecord.ts';
import { createThemeDoc, deleteThemeDoc, queryThemeDocFromId, updateThemeFromId } from './themeDocs.ts';

/** Whose theme it is, also when another account signs in. */
interface Owner {
  readonly realm: Database;
  readonly user: User;
}

/** Per cent. */
const DEFAULT_OPACITY = 80;
const DEFAULT_BLUR = 50;

export class ThemeDraft {
  theme: EditedTheme;
  /** False for a new theme, and for one that another device has deleted meanwhile. */
  isStored = false;
  /** Whether the user wears it, by day or by night. */
  isWorn = false;
  /** What needs no saving: the stored theme, or what a new one began with. null: it was deleted. */
  private saved: Content | null;
  /** The last save did not reach the disk. */
  private hasFailed = false;
  private isRemoved = false;
  private readonly owner: Owner;
  private readonly originThemeId: string | null;

  constructor(owner: Owner, theme: EditedTheme, originThemeId: string | null) {
    this.owner = owner;
    this.theme = theme;
    this.originThemeId = originThemeId;
    this.saved = contentOf(theme);
    this.update();
    const notes = { owner: false, theme: observableRef, saved: observableRef } as const;
    makeAutoObservable<this, 'owner' | 'saved'>(this, notes);
  }

  get isUnsaved(): boolean {
    return this.hasFailed || !deepEqual(contentOf(this.theme), this.saved);
  }

  /** Follows the stored theme and the user's settings. Gives back the function that ends it. */
  start(): () => void {
    const { realm } = this.owner;
    const update = () => this.update();
    const ends = [Theme, Preference].map((model) => activeObjects(realm, model).subscribe(update));
    update();
    return () => ends.forEach((end) => end());
  }

  readonly change = (next: EditedTheme | ((theme: EditedTheme) => EditedTheme)): void => {
    this.theme = typeof next === 'function' ? next(this.theme) : next;
  };

  switchBlur(isBlur: boolean): void {
    const imgBlur = isBlur ? this.theme.imgBlur || DEFAULT_BLUR : 0;
    this.theme = { ...this.theme, isBlur, imgBlur };
  }

  /** The user hears what came of it. */
  async save(): Promise<void> {
    const { realm } = this.owner;
    const success = this.isStored ? '修改成功' : '保存成功';
    try {
      realm.write(() => this.write());
      this.update();
      this.setFailed(!(await realm.saved()));
    } catch (error) {
      AppLogger.error('主题保存失败', error);
      this.setFailed(true);
    }
    if (this.hasFailed) toast.error({ text1: '保存失败，请稍后重试' });
    else toast.success({ text1: success });
  }

  /** Into the slot of its style; when it is worn stays as it is. False while the user's settings have not arrived. */
  apply(): boolean {
    const { _id, isDark } = this.theme;
    const slot = isDark ? { darkThemeId: _id } : { themeId: _id };
    return this.owner.realm.write(() => updatePreferenceDoc(slot)) !== null;
  }

  /** The page that leaves meanwhile keeps its look. */
  remove(): void {
    this.isRemoved = true;
    const stored = queryThemeDocFromId(this.theme._id, this.owner);
    if (stored) this.owner.realm.write(() => deleteThemeDoc(stored));
  }

  private update(): void {
    if (this.isRemoved) return;
    const stored = queryThemeDocFromId(this.theme._id, this.owner);
    const { themeId, darkThemeId } = queryPreferenceDoc(this.owner) ?? {};
    this.isWorn = [themeId, darkThemeId].includes(this.theme._id);
    if (stored) this.follow(toEditedTheme(stored));
    else if (this.isStored) this.saved = null;
    this.isStored = stored !== null;
  }

  private follow(stored: EditedTheme): void {
    const content = contentOf(stored);
    if (deepEqual(content, this.saved)) return;
    this.theme = { ...stored, ...this.changes() };
    this.saved = content;
  }

  /** What the user has made of the saved theme. Saving must not undo what another device changed beside it. */
  private changes(): Partial<Content> {
    const { theme, saved } = this;
    const changed: Partial<Content> = Object.fromEntries(
      Object.entries(contentOf(theme)).filter(
        ([name, value]) => !deepEqual(value, saved?.[name as keyof Content]),
      ),
    );
    // Colours are made for a light theme or for a dark one.
    return changed.colors ? { ...changed, isDark: theme.isDark === true } : changed;
  }

  private write(): void {
    const { _id } = this.theme;
    const content = contentOf(this.theme);
    if (updateThemeFromId(_id, content, this.owner)) return;
    createThemeDoc({ _id, ...content, originThemeId: this.originThemeId }, this.owner);
  }

  private setFailed(hasFailed: boolean): void {
    this.hasFailed = hasFailed;
  }
}

type Content = ReturnType<typeof contentOf>;

/** What the editor decides about a theme. What is missing is told as what it means: two versions that look alike are equal. */
const contentOf = ({ title, colors, isDark, phoneImg, isBlur, imgBlur, ...opacities }: EditedTheme) => ({
  title: title ?? '',
  colors,
  isDark: isDark === true,
  cardOpacity: opacities.cardOpacity ?? DEFAULT_OPACITY,
  imgOpacity: opacities.imgOpacity ?? DEFAULT_OPACITY,
  phoneImg: phoneImg || null,
  isBlur: isBlur === true,
  imgBlur: imgBlur ?? (isBlur ? 100 : 0),
});

/** Older themes lack colours. They show in those that the app gives such a theme when it is worn. */
function toEditedTheme(theme: Theme): EditedTheme {
  const plain = toJSONPure(theme);
  const colors = vaildColorComplite(plain.colors);
  return { ...plain, colors: completeColors(colors, theme.isDark ? THEME_MAIN_DARK : THEME_MAIN) };
}

interface DraftStart {
  themeId?: string;
  cloneFrom?: ThemeToClone;
}

/** Without a start a new theme in the colours of the active one. null: the theme does not exist any more. */
export function openThemeDraft(
  owner: Owner,
  active: ThemeRecord,
  { themeId, cloneFrom }: DraftStart = {},
): ThemeDraft | null {
  if (themeId) {
    const stored = queryThemeDocFromId(themeId, owner);
    return stored && new ThemeDraft(owner, toEditedTheme(stored), stored.originThemeId);
  }
  const { originThemeId = null, ...source } = cloneFrom ?? {};
  const theme = { ...makeThemeI(active.colors, active.isDark === true), ...source };
  const start = {
    ...theme,
    _id: newObjectId(),
    title: theme.title || '个性主题',
    colors: completeColors(vaildColorComplite(theme.colors), active.colors),
    imgBlur: theme.imgBlur ?? (theme.isBlur ? DEFAULT_BLUR : null),
  };
  return new ThemeDraft(owner, start, originThemeId);
}
