// What the server answers about its themes, read as it comes in.
import * as v from 'valibot';
import type { ApiResult } from '#core/api/ApiResult.ts';
import type { ThemeColors } from '#core/ports.ts';
import { isObjectId } from '#platform/objectdb/objectId.ts';
import type { ObjectId } from '#platform/objectdb/schema.ts';
import type { WireRecord } from '#sync/records/serializeBySchema.ts';
import type { EditedTheme } from '#themes/edited/EditedTheme.ts';

/** What is missing or makes no sense counts as null. */
const maybe = <T>(schema: v.GenericSchema<unknown, T>) => v.fallback(v.nullish(schema, null), null);

const id = v.custom<ObjectId>(isObjectId);
const percent = v.pipe(v.number(), v.minValue(0), v.maxValue(100));
const texts = v.fallback(v.array(v.string()), []);

const colors = v.pipe(
  v.fallback(v.record(v.string(), v.string()), {}),
  v.transform((palette): Partial<ThemeColors> => palette),
);

const summary = v.object({
  _id: id,
  title: maybe(v.string()),
  colors,
  isDark: maybe(v.boolean()),
  coverImg: maybe(v.string()),
});
export type ThemeSummary = v.InferOutput<typeof summary>;

const themeSet = v.object({
  _id: v.string(),
  name: maybe(v.string()),
  coverImg: maybe(v.string()),
  light: summary,
  dark: summary,
});
/** An official pair: one theme for the day and one for the night. */
export type ThemeSet = v.InferOutput<typeof themeSet>;

const marketTheme = v.object({
  ...summary.entries,
  type: v.fallback(v.string(), 'official'),
  phoneImg: maybe(v.string()),
  padImg: maybe(v.string()),
  padLandImg: maybe(v.string()),
  webImg: maybe(v.string()),
  cardOpacity: maybe(percent),
  imgOpacity: maybe(percent),
  isBlur: maybe(v.boolean()),
  imgBlur: maybe(percent),
  category: maybe(v.string()),
  tags: texts,
});
export type MarketTheme = v.InferOutput<typeof marketTheme> & EditedTheme;

/** A record that the download applier checks property by property. */
const wireTheme = v.pipe(
  v.looseObject({ _id: id }),
  v.transform((theme): WireRecord => theme),
);

const appliedTheme = v.object({
  theme: wireTheme,
  themeId: maybe(id),
  /** Names a property of the user's settings: anything but the two slots is ignored. */
  field: maybe(v.picklist(['themeId', 'darkThemeId'])),
});

const appliedSet = v.object({
  light: wireTheme,
  dark: wireTheme,
  themeId: maybe(id),
  darkThemeId: maybe(id),
});

/** null when the call failed, or its answer lacks what it is about. */
const reader =
  <T>(schema: v.GenericSchema<unknown, T>) =>
  ({ success, data }: ApiResult): T | null => {
    const read = v.safeParse(schema, data);
    return success && read.success ? read.output : null;
  };

export const readAppliedTheme = reader(appliedTheme);
export const readAppliedSet = reader(appliedSet);
export const readAppliedThemes = reader(v.object({ themes: v.optional(v.array(wireTheme), []) }));

const themeDetail = reader(v.object({ theme: marketTheme }));
export const readMarketTheme = (result: ApiResult): MarketTheme | null => themeDetail(result)?.theme ?? null;

const setList = reader(v.object({ sets: v.array(v.unknown()) }));
/** None when the call failed. A set that can't be shown is left out. */
export const readThemeSets = (result: ApiResult): ThemeSet[] =>
  (setList(result)?.sets ?? []).flatMap((entry) => {
    const read = v.safeParse(themeSet, entry);
    return read.success ? read.output : [];
  });
