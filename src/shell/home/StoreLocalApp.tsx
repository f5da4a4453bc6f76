// The body of the signed-in app: the pages with the drawer beside them, and over them everything that opens from anywhere.
import { memo, useEffect } from 'react';
import { Shared } from '#core/shared/Shared.ts';
import { RootModals } from '#shell/hosts/RootModals.tsx';
import { afterFirstScreen } from '#shell/start/afterFirstScreen.ts';
import { checkAndroidChannel } from '#tasks/reminders/taskNotifications.ts';
import { DrawerContainer } from './DrawerContainer.tsx';
import { syncOnReturn } from './syncOnReturn.ts';

function prepareDevice(): void {
  void checkAndroidChannel();
  void Shared.updateSound('bell_water.wav');
}

export const StoreLocalApp = memo(function StoreLocalApp() {
  useEffect(() => afterFirstScreen(prepareDevice), []);
  useEffect(syncOnReturn, []);
  return (
    <>
      <DrawerContainer />
      <RootModals />
    </>
  );
});
