// Synchronises again and again while the user has the app before them, if they chose so.
import { reaction } from 'mobx';
import { session } from '#core/ports.ts';
import { device } from '#platform/device/device.ts';
import type { Clock } from '#sync/run/Clock.ts';
import { syncSettingsStore } from './syncSettingsStore.ts';

/** The first sync comes one period after the start, after each return to the app and after each change of the settings. */
export function startPeriodicSync(sync: () => void, clock: Clock): void {
  let cancelTimer: (() => void) | undefined;
  let endListening: (() => void) | undefined;

  const wait = () => {
    cancelTimer?.();
    if (device.appState.current() !== 'active') return;
    cancelTimer = clock.after(syncSettingsStore.syncFrequency * 1000, () => {
      // Whoever chose it may have signed out, and the next account chooses for itself.
      syncSettingsStore.follow(session.getUid());
      if (!syncSettingsStore.autoSyncEnabled) return;
      wait();
      sync();
    });
  };

  reaction(
    () => [syncSettingsStore.autoSyncEnabled, syncSettingsStore.syncFrequency] as const,
    ([isEnabled]) => {
      cancelTimer?.();
      endListening?.();
      if (!isEnabled) return;
      endListening = device.appState.subscribe(wait);
      wait();
    },
  );
}
