// What the user wants to see at the top of the home page.
import { savePreference } from '#core/records/preferenceDocs.ts';
import { usePref } from '#core/screen/useQuery.ts';

/** As the preference record keeps them. */
export const BANNER_TAMSEL = 'BANNER_TAMSEL';
export const BANNER_ANNIVERSARY = 'BANNER_ANNIVERSARY';
type Banner = typeof BANNER_TAMSEL | typeof BANNER_ANNIVERSARY;

/** Gives whether a banner is chosen, and the function that changes that. The user is told when it could not be kept. */
export function useBanner(banner: Banner): [isShown: boolean, setShown: (isShown: boolean) => void] {
  const chosen = usePref()?.homeBanner ?? [];
  const others = chosen.filter((each) => each !== banner);
  return [
    chosen.includes(banner),
    (isShown) => savePreference({ homeBanner: isShown ? [...others, banner] : others }),
  ];
}
