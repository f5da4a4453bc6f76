// What the user wants to see at the top of the home page. The choice is kept with the account.
import { updatePreferenceDoc } from '#core/records/preferenceDocs.ts';
import type { Preference } from '#core/schema/Preference.ts';
import type { User } from '#core/schema/User.ts';
import { usePref } from '#core/screen/useQuery.ts';

/** As they are stored. */
const BANNER_ANNIVERSARY = 'BANNER_ANNIVERSARY';
const BANNER_TAMSEL = 'BANNER_TAMSEL';

/** The nearest anniversary. */
export const useShowAnniversaryInHome = (user: User): boolean =>
  usePref(user)?.homeBanner.includes(BANNER_ANNIVERSARY) ?? false;

/** Inside a write transaction; `onFailure` is called when the account's record has not arrived yet. */
type SetBanner = (preference: Pick<Preference, 'homeBanner'>, isOn: boolean, onFailure: () => void) => void;

const setBanner =
  (banner: string): SetBanner =>
  ({ homeBanner }, isOn, onFailure) => {
    const others = [...homeBanner].filter((other) => other !== banner);
    if (!updatePreferenceDoc({ homeBanner: isOn ? [...others, banner] : others })) onFailure();
  };

export const setAnniversaryInHome = setBanner(BANNER_ANNIVERSARY);
/** This week's journal. */
export const setTamselInHome = setBanner(BANNER_TAMSEL);
