// When a member's data was last safe on the server, in words that stay right while they are on show.
import { formatDistanceToNow } from 'date-fns/formatDistanceToNow';
import { useEffect, useState } from 'react';
import { syncHandler } from '#sync/syncHandler.ts';
import { useLastSyncTime } from '#sync/triggers/useSyncSettingsStore.ts';

const MINUTE = 60_000;

export function useLastSyncText(): string {
  const lastSyncTime = useLastSyncTime();
  useNowTick();
  return formatLastSyncTime(lastSyncTime);
}

const formatLastSyncTime = (time: Date | null): string =>
  time ? `上次同步: ${formatDistanceToNow(time, { addSuffix: true })}` : '未同步';

/** Draws its component again every minute. */
function useNowTick(): void {
  const [, setNow] = useState(Date.now);
  useEffect(() => {
    const timer = setInterval(() => setNow(Date.now()), MINUTE);
    return () => clearInterval(timer);
  }, []);
}

/** What the user starts by hand. They are told how it went. */
export const syncByHand = (): Promise<void> =>
  syncHandler.sync({ title: '正在同步数据', updateSyncTime: true, showFrequencyToast: true });
