// The sync settings for screens: a component renders again when the value that it reads changes.
import { useObserved } from '#core/screen/useObserved.ts';
import { syncSettingsStore } from './syncSettingsStore.ts';

export const useAutoSyncEnabled = (): boolean => useObserved(() => syncSettingsStore.autoSyncEnabled);
export const useSyncFrequency = (): number => useObserved(() => syncSettingsStore.syncFrequency);
export const useLastSyncTime = (): Date | null => useObserved(() => syncSettingsStore.lastSyncTime);
