// Shows the task of a reminder that the user pressed, also of one that was pressed before the app was there.
import { useEffect } from 'react';
import { device } from '#platform/device/device.ts';
import { useStores } from '#shell/services/useStores.ts';
import { PushModal } from './PushModal.tsx';

/** The device keeps presses while nobody listens: none is lost while the app starts anew or changes the account. */
export function usePushForegroundEvent(): void {
  const { customDialogStore } = useStores();
  useEffect(
    () =>
      device.notifications.onPress(({ data }) => {
        if (data.type !== 'TASK') return;
        customDialogStore.show({
          contentStyle: { paddingBlock: 0 },
          renderContent: () => <PushModal key={data._id} taskId={data._id ?? ''} />,
        });
      }),
    [customDialogStore],
  );
}
