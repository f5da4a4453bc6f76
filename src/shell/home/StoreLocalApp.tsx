// The body of the signed-in app: the pages with the drawer beside them, and over them everything that opens from anywhere.
import { memo, useEffect } from 'react';
import { Shared } from '#core/Shared.ts';
import { RootModals } from '#shell/hosts/RootModals.tsx';
import { checkAndroidChannel } from '#tasks/reminders/taskNotifications.ts';
import { DrawerContainer } from './DrawerContainer.tsx';
import { syncOnReturn } from './syncOnReturn.ts';

export const StoreLocalApp = memo(function StoreLocalApp() {
  useEffect(() => {
    void checkAndroidChannel();
    void Shared.updateSound('bell_water.wav');
  }, []);
  useEffect(syncOnReturn, []);
  return (
    <>
      <DrawerContainer />
      <RootModals />
    </>
  );
});
