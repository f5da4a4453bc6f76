// The themes that the server gives to everybody: plain colours, which come with the sync, and sets of pictures, which a device
// asks for. `scripts/assets/makeThemes.ts` makes them.
import { readFileSync } from 'node:fs';
import type { ThemeColors } from '#core/ports.ts';
import { DOC_STATUS } from '#core/schema/bookkeeping.ts';
import { Theme } from '#core/schema/Theme.ts';
import { OBJECT_STORAGE_ADDRESS } from '#core/settings.ts';
import { newRecord } from '../storage/newRecord.ts';
import type { WireRecord } from '../storage/RecordStore.ts';

interface Wallpapers {
  phoneImg: string;
  padImg: string;
  padLandImg: string;
  webImg: string;
  coverImg: string;
}

/** As the file has them: pictures by the names of their files, and only what is not empty. */
export interface MadeTheme extends Partial<Wallpapers> {
  _id: string;
  type: 'pure' | 'official';
  title: string;
  colors: ThemeColors;
  /** Per cent. */
  imgOpacity?: number;
  cardOpacity: number;
  orderPriority: number;
  isDark: boolean;
  category?: string;
  tags?: string[];
  /** ISO texts. */
  createdAt: string;
  updatedAt: string;
}

interface ThemeSet<T> {
  _id: string;
  name: string;
  light: T;
  dark: T;
}

export interface MadeThemes {
  colors: MadeTheme[];
  sets: ThemeSet<MadeTheme>[];
}

/** Begins the keys of the pictures in the object storage. No account may write there. */
export const OFFICIAL_PICTURES = 'official/';

const WALLPAPERS: readonly (keyof Wallpapers)[] = ['phoneImg', 'padImg', 'padLandImg', 'webImg', 'coverImg'];

function toRecord(theme: MadeTheme): WireRecord {
  const addresses = WALLPAPERS.filter((name) => theme[name]).map((name) => [
    name,
    `${OBJECT_STORAGE_ADDRESS}${OFFICIAL_PICTURES}${theme[name]}`,
  ]);
  return newRecord(Theme, {
    ...theme,
    ...Object.fromEntries(addresses),
    isNewArrival: false,
    publishStatus: 'published',
    publishedAt: theme.createdAt,
    docStatus: DOC_STATUS.NORMAL,
  });
}

const made = JSON.parse(readFileSync(new URL('themes.json', import.meta.url), 'utf8')) as MadeThemes;

export const colorThemes: readonly WireRecord[] = made.colors.map(toRecord);

export const themeSets: readonly ThemeSet<WireRecord>[] = made.sets.map(({ light, dark, ...set }) => ({
  ...set,
  light: toRecord(light),
  dark: toRecord(dark),
}));

/** The two that every new account begins with, in the slots that its settings have for them. */
export const FIRST_THEMES = {
  themeId: colorThemes.find(({ isDark }) => !isDark)!._id,
  darkThemeId: colorThemes.find(({ isDark }) => isDark)!._id,
};
