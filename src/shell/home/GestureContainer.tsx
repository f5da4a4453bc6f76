// The body of the signed-in app: the pages, and over them everything that opens from anywhere.
import { memo } from 'react';
import { RootModals } from '#shell/hosts/RootModals.tsx';
import { AppNavigator } from '#shell/navigation/AppNavigator.tsx';

export const GestureContainerMemo = memo(function GestureContainer() {
  return (
    <>
      <AppNavigator />
      <RootModals />
    </>
  );
});
