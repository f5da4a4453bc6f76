// The pages of the signed-in app, and what begins when they are there.
import { when } from 'mobx';
import { memo, useEffect, useLayoutEffect } from 'react';
import type { ConfirmDialogs } from '#account/ConfirmDialogs.ts';
import { useQbid } from '#account/useUserStore.ts';
import { handleWebLoginConfirm } from '#account/webLogin/handleWebLoginConfirm.ts';
import { Shared } from '#core/shared/Shared.ts';
import { joinOpenListFromInviteId, resumeInvitation } from '#lists/joinOpenListFromInviteId.ts';
import { device } from '#platform/device/device.ts';
import { StackNavigator } from '#platform/screen/navigation/StackNavigator.tsx';
import { followDays } from '#shell/effects/followDays.ts';
import { hideSplash } from '#shell/effects/hideSplash.ts';
import { usePushForegroundEvent } from '#shell/effects/PushModal.tsx';
import { rootNavigation, type RootRoutes } from '#services/RootRoutes.ts';
import { useStores } from '#services/useStores.ts';
import { findLinkTarget, getDpResultFromPath } from './links.ts';
import { routes } from './routes.tsx';

const START = [{ name: 'HomeTab' }] as const;

export const AppNavigator = memo(function AppNavigator() {
  // Before the pages are painted first, not a frame later.
  useLayoutEffect(() => hideSplash(), []);
  usePushForegroundEvent();
  const userId = useQbid();
  useEffect(() => (userId ? followDays() : undefined), [userId]);
  useLinks();
  return <StackNavigator<RootRoutes> screens={routes} start={START} navigationRef={rootNavigation} />;
});

function useLinks(): void {
  const { user, dialogStore } = useStores();
  useEffect(() => {
    const startLink = device.links.getInitialUrl();
    // Once for each process, however often the app starts anew in it.
    if (startLink && startLink !== Shared.initialURL) {
      Shared.initialURL = startLink;
      followLink(startLink, dialogStore);
    }
    return device.links.subscribe((url) => followLink(url, dialogStore));
  }, [dialogStore]);
  useEffect(
    () =>
      when(
        () => user?.isFormal === true,
        () => void resumeInvitation(dialogStore),
      ),
    [user, dialogStore],
  );
}

/** Does what a link asks for, be it the one that started the app or one that comes while it runs. */
function followLink(url: string, dialogStore: ConfirmDialogs): void {
  const { routes, query } = getDpResultFromPath(url);
  const names = routes.map(({ name }) => name);
  if (names.includes('weblogin') && query.sessionId) {
    void handleWebLoginConfirm(query.sessionId, dialogStore);
    return;
  }
  if (names.includes('dp') && names[names.indexOf('dp') + 1] === 'joinOpenList') {
    if (query.inviteId) void joinOpenListFromInviteId(query.inviteId, dialogStore);
    return;
  }
  const target = findLinkTarget(url);
  if (target) rootNavigation.dispatch({ type: 'NAVIGATE', target });
}
