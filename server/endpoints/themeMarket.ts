// Official themes, alone and in sets of a light and a dark one. They are the same for everybody: the device that asks for one
// keeps it and changes its account's settings by itself.
import * as v from 'valibot';
import { endpoint } from '../endpoint.ts';
import { refuse, success } from '../reply.ts';
import type { WireRecord } from '../storage/RecordStore.ts';
import { themeSets } from '../themes/themes.ts';

/** A device asks for the two that its account wears. */
const MOST_IDS = 100;

/**
 * Built once, when the module loads, from both halves of the sets, so a theme is on offer alone
 * only if it belongs to a set. The Map keeps the order of insertion, and the list relies on it:
 * set by set, light before dark.
 */
const themes = new Map(
  themeSets.flatMap(({ light, dark }) => [light, dark]).map((theme) => [theme._id, theme]),
);

const limit = { calls: 120, per: 60_000 };
/**
 * Keeps the slice in `pageOf` from going backwards: page -1 with 20 to a page would be slice(-40,
 * -20), which counts from the end of the list.
 */
const positive = v.pipe(v.number(), v.integer(), v.minValue(1));
const search = v.object({
  category: v.nullish(v.string()),
  style: v.nullish(v.string()),
  page: v.optional(positive, 1),
  pageSize: v.optional(positive, 20),
});
type Search = v.InferOutput<typeof search>;

/**
 * A filter that is missing, null or an empty string lets everything through. Where both are given,
 * both must match: the category exactly, the style as one of the tags.
 */
const isAskedFor = ({ category, tags }: WireRecord, search: Search): boolean =>
  (!search.category || search.category === category) &&
  (!search.style || (tags as string[]).includes(search.style));

/**
 * Pages count from 1: page 2 with 20 to a page is slice(20, 40). A page past the end is empty, not
 * an error.
 */
const pageOf = <T>(all: readonly T[], { page, pageSize }: Search): T[] =>
  all.slice((page - 1) * pageSize, page * pageSize);

/** Enough to show a card; `detail` has the whole theme. */
const summaryOf = ({
  _id,
  title,
  colors,
  isDark,
  coverImg,
  orderPriority,
  category,
  tags,
  isNewArrival,
}: WireRecord) => ({
  _id,
  title,
  colors,
  isDark,
  coverImg,
  orderPriority,
  category,
  tags,
  isNewArrival,
});

export const listThemes = endpoint({
  path: 'v3/themeMarket/list',
  access: 'account',
  limit,
  body: search,
  handle({ body }) {
    const found = [...themes.values()].filter((theme) => isAskedFor(theme, body));
    return success({ themes: pageOf(found, body).map(summaryOf) });
  },
});

const theme = v.object({ themeId: v.string() });
const UNKNOWN_THEME = '主题不存在或已下架';

export const describeTheme = endpoint({
  path: 'v3/themeMarket/detail',
  access: 'account',
  limit,
  body: theme,
  handle({ body }) {
    const found = themes.get(body.themeId);
    return found ? success({ theme: found }) : refuse(UNKNOWN_THEME);
  },
});

export const applyTheme = endpoint({
  path: 'v3/themeMarket/apply',
  access: 'account',
  limit,
  body: theme,
  handle({ body }) {
    const found = themes.get(body.themeId);
    if (!found) return refuse(UNKNOWN_THEME);
    // `field` names the setting that the device has to change, chosen by the theme's own `isDark`.
    return success({ theme: found, themeId: found._id, field: found.isDark ? 'darkThemeId' : 'themeId' });
  },
});

export const findAppliedThemes = endpoint({
  path: 'v3/themeMarket/applied',
  access: 'account',
  limit,
  body: v.object({ themeIds: v.pipe(v.array(v.string()), v.maxLength(MOST_IDS)) }),
  handle({ body }) {
    // The Set drops repeated ids but keeps their order. Unknown ids are left out without an error,
    // so the answer can be shorter than the question.
    const found = [...new Set(body.themeIds)]
      .map((id) => themes.get(id))
      .filter((each) => each !== undefined);
    return success({ themes: found });
  },
});

export const listThemeSets = endpoint({
  path: 'v3/themeMarket/sets',
  access: 'account',
  limit,
  body: search,
  handle({ body }) {
    // The light theme alone decides whether a set matches. Pages count sets here, not themes.
    const found = themeSets.filter(({ light }) => isAskedFor(light, body));
    const sets = pageOf(found, body).map(({ light, dark, ...set }) => ({
      ...set,
      light: summaryOf(light),
      dark: summaryOf(dark),
    }));
    return success({ sets });
  },
});

export const applyThemeSet = endpoint({
  path: 'v3/themeMarket/applySet',
  access: 'account',
  limit,
  body: v.object({ setId: v.string() }),
  handle({ body }) {
    const set = themeSets.find(({ _id }) => _id === body.setId);
    if (!set) return refuse('套装不存在或已下架');
    const { light, dark } = set;
    return success({ light, dark, themeId: light._id, darkThemeId: dark._id });
  },
});
