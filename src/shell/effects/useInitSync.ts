// Brings the signed-in user's data up to date when their screens appear.
import { useEffect } from 'react';
import { useQbid } from '#account/useUserStore.ts';
import { afterFirstScreen } from '#shell/start/afterFirstScreen.ts';
import { syncHandler } from '#sync/syncHandler.ts';

export function useInitSync(): void {
  const userId = useQbid();
  useEffect(() => {
    if (!userId) return undefined;
    const sync = () => void syncHandler.sync({ hideToast: true, updateSyncTime: true, forceSync: true });
    return afterFirstScreen(sync);
  }, [userId]);
}
