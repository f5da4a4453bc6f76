// The sync settings for screens: a component renders again when the value that it reads changes.
import { reaction } from 'mobx';
import { useCallback, useSyncExternalStore } from 'react';
import { syncSettingsStore } from './syncSettingsStore.ts';

/** `pick` gives one field and stays the same function from one render to the next. */
function useSyncSetting<T>(pick: () => T): T {
  const subscribe = useCallback((onChange: () => void) => reaction(pick, onChange), [pick]);
  return useSyncExternalStore(subscribe, pick);
}

const autoSyncEnabled = () => syncSettingsStore.autoSyncEnabled;
const syncFrequency = () => syncSettingsStore.syncFrequency;
const lastSyncTime = () => syncSettingsStore.lastSyncTime;
const lastResetSyncTime = () => syncSettingsStore.lastResetSyncTime;

export const useAutoSyncEnabled = (): boolean => useSyncSetting(autoSyncEnabled);
export const useSyncFrequency = (): number => useSyncSetting(syncFrequency);
export const useLastSyncTime = (): Date | null => useSyncSetting(lastSyncTime);
export const useLastResetSyncTime = (): Date | null => useSyncSetting(lastResetSyncTime);
