// The app of a signed-in user: their theme and stores, and below them the screens.
import { observer } from 'mobx-react-lite';
import { memo, useEffect, useLayoutEffect } from 'react';
import { HttpUtils } from '#account/HttpUtils.ts';
import { GlobalConst } from '#core/shared/GlobalConst.ts';
import type { User } from '#core/schema/User.ts';
import { useDatabase } from '#platform/objectdb/useDatabase.ts';
import { storeContext } from '#shell/services/useStores.ts';
import { afterFirstScreen } from '#shell/start/afterFirstScreen.ts';
import { Loading } from '#ui/overlays/Loading.tsx';
import type { ActiveTheme } from '#ui/theme/ActiveTheme.ts';
import { useTheme } from '#ui/theme/useTheme.ts';
import { TodayUpdateApp } from './TodayUpdateApp.tsx';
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
