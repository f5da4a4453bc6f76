// The app of a signed-in user: their theme and stores, the wallpaper, and over it the pages with all that opens over them.
import { observer } from 'mobx-react-lite';
import { memo, useEffect, useLayoutEffect, useMemo, useState } from 'react';
import { HttpUtils } from '#account/accountCalls.ts';
import { loadAddress } from '#core/api/imageAddresses.ts';
import type { User } from '#core/schema/User.ts';
import { GlobalConst } from '#core/shared/GlobalConst.ts';
import { Shared } from '#core/shared/Shared.ts';
import { useDatabase } from '#platform/objectdb/useDatabase.ts';
import { useWindowSize } from '#platform/screen/window/viewport.ts';
import { afterFirstScreen } from '#shell/effects/hideSplash.ts';
import { refreshWidgetWhenLeft } from '#shell/effects/refreshWidget.ts';
import { syncOnReturn } from '#shell/effects/syncOnReturn.ts';
import { watchDay } from '#shell/effects/watchDay.ts';
import { RootModals } from '#shell/hosts/RootModals.tsx';
import { DrawerContainer } from '#shell/navigation/DrawerContainer.tsx';
import type { DialogStore } from '#services/dialogs/DialogStore.ts';
import { storeContext, useStores } from '#services/useStores.ts';
import { todayUpdateContext } from '#services/useTodayUpdateContext.ts';
import { Loading } from '#ui/overlays/Loading.tsx';
import type { ActiveTheme } from '#ui/theme/ActiveTheme.ts';
import { SkiaWallpaper } from '#ui/theme/SkiaWallpaper.tsx';
import { useTheme } from '#ui/theme/useTheme.ts';
import { getWallpaperBlurRadius, pickWallpaperUri } from '#ui/theme/wallpaper.ts';
import { signInAfterwards } from './emptyStorage.ts';
import css from './UserLocalApp.module.css';
import { userSession } from './userSession.ts';

export const UserLocalApp = memo(function UserLocalApp({ user }: { user: User }) {
  const theme = useTheme(user);
  useEffect(() => {
    const report = () => void HttpUtils.postConfigApp({ deviceInfo: GlobalConst.deviceInfo });
    return afterFirstScreen(report);
  }, []);
  return <UserAppLocalProvider user={user} theme={theme} />;
});

interface UserAndTheme {
  user: User;
  theme: ActiveTheme;
}

/** The session begins before anything below renders, so that no screen meets the stores of the user before. */
const UserAppLocalProvider = observer(function UserAppLocalProvider({ user, theme }: UserAndTheme) {
  const database = useDatabase();
  useLayoutEffect(() => userSession.begin(database, user, theme), [database, user, theme]);
  const { stores } = userSession;
  if (stores?.user !== user) return null;
  return (
    <storeContext.Provider value={stores}>
      <TodayUpdateApp />
      <Loading />
    </storeContext.Provider>
  );
});

/** Lets the views that depend on the date draw themselves anew on a new day. Nothing is mounted again. */
const TodayUpdateApp = memo(function TodayUpdateApp() {
  const [refreshCnt, setRefreshCnt] = useState(0);
  useEffect(() => watchDay(() => setRefreshCnt((count) => count + 1)), []);
  const update = useMemo(() => ({ refreshCnt }), [refreshCnt]);
  return (
    <todayUpdateContext.Provider value={update}>
      <ThemeApp />
    </todayUpdateContext.Provider>
  );
});

/** The ground below all pages: the theme's colour and wallpaper. The tabs let it through. */
const ThemeApp = () => (
  <div className={css.ground}>
    <Wallpaper />
    <StoreLocalApp />
  </div>
);

const Wallpaper = observer(function Wallpaper() {
  const { themefull } = useStores();
  const { width, height } = useWindowSize();
  const uri = pickWallpaperUri(themefull, width, height);
  if (!uri) return null;
  const radius = getWallpaperBlurRadius(themefull);
  return (
    <>
      <SkiaWallpaper uri={loadAddress(uri)} blurred={radius > 0} blurAmount={radius} />
      <div className={css.veil} style={{ opacity: 1 - (themefull.imgOpacity ?? 80) / 100 }} />
    </>
  );
});

const prepareSound = () => void Shared.updateSound('bell_water.wav');

/** Its code comes after the first screen, too. */
async function checkVersion(dialogStore: DialogStore): Promise<void> {
  const { runVersionCheck } = await import('#settings/about/runVersionCheck.ts');
  await runVersionCheck(dialogStore, false);
}

/** The pages with the drawer beside them, and over them the dialogs and sheets. */
const StoreLocalApp = memo(function StoreLocalApp() {
  useEffect(() => afterFirstScreen(prepareSound), []);
  useEffect(syncOnReturn, []);
  useEffect(refreshWidgetWhenLeft, []);
  useEffect(() => afterFirstScreen(signInAfterwards), []);
  const { dialogStore } = useStores();
  useEffect(() => afterFirstScreen(() => void checkVersion(dialogStore)), [dialogStore]);
  return (
    <>
      <DrawerContainer />
      <RootModals />
    </>
  );
});
