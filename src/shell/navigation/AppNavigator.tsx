// The pages of the signed-in app, and what begins when they are there.
import { memo, useEffect } from 'react';
import { Shared } from '#core/shared/Shared.ts';
import { device } from '#platform/device/device.ts';
import { StackNavigator } from '#platform/screen/navigation/StackNavigator.tsx';
import { useInitSync } from '#shell/effects/useInitSync.ts';
import { usePushForegroundEvent } from '#shell/effects/usePushForegroundEvent.tsx';
import { rootNavigation, type RootRoutes } from '#shell/services/RootRoutes.ts';
import { useStores } from '#shell/services/useStores.ts';
import { hideSplash } from '#shell/start/hideSplash.ts';
import { followLink } from './followLink.ts';
import { routes } from './routes.tsx';

const START = [{ name: 'HomeTab' }] as const;

export const AppNavigator = memo(function AppNavigator() {
  useEffect(() => hideSplash(), []);
  usePushForegroundEvent();
  useInitSync();
  useLinks();
  return <StackNavigator<RootRoutes> screens={routes} start={START} navigationRef={rootNavigation} />;
});

function useLinks(): void {
  const { dialogStore } = useStores();
  useEffect(() => {
    const startLink = device.links.getInitialUrl();
    // Once for each process, however often the app starts anew in it.
    if (startLink && startLink !== Shared.initialURL) {
      Shared.initialURL = startLink;
      followLink(startLink, dialogStore);
    }
    return device.links.subscribe((url) => followLink(url, dialogStore));
  }, [dialogStore]);
}
