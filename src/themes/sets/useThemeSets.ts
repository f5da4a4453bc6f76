// The official pairs, and which of them the user wears.
import { usePref } from '#core/screen/useQuery.ts';
import { readThemeSets, type ThemeSet } from '#themes/market/marketReplies.ts';
import { getThemeSetList } from '#themes/market/themeMarket.ts';
import { useAnswer } from '#themes/market/useAnswer.ts';

/** No page asks for a second part of the list. */
export const ALL_SETS = 200;

export const askForSets = async (pageSize: number): Promise<ThemeSet[]> =>
  readThemeSets(await getThemeSetList({ pageSize }));

/** Asked anew on every visit; undefined until then. None when the call fails. */
export const useThemeSets = (pageSize: number): ThemeSet[] | undefined => useAnswer(pageSize, askForSets);

/** A pair is worn when both of its themes are. */
export function useIsWorn(): (set: ThemeSet) => boolean {
  const { themeId, darkThemeId } = usePref() ?? {};
  return ({ light, dark }) => light._id === themeId && dark._id === darkThemeId;
}
