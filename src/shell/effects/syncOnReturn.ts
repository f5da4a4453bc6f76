// Brings the data up to date when the user comes back to the app, or turns to its window.
import { device } from '#platform/device/device.ts';
import { SyncErrorLogUtils } from '#sync/errorLog/ErrorLog.ts';
import { syncHandler } from '#sync/syncHandler.ts';

/** Milliseconds: the sync comes first. */
const REPORT_DELAY = 8000;

/** Gives back the function that ends it. */
export function syncOnReturn(): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  let before = device.appState.current();
  const endListening = device.appState.subscribe((state) => {
    const [hasReturned, hasTurned] = [before === 'background', before === 'active'];
    before = state;
    if (state !== 'active') return;
    if (hasTurned) syncHandler.askForNews();
    if (!hasReturned) return;
    void syncHandler.sync({ hideToast: true, updateSyncTime: true });
    clearTimeout(timer);
    timer = setTimeout(() => void SyncErrorLogUtils.uploadAllUnuploadedFiles(), REPORT_DELAY);
  });
  return () => {
    endListening();
    clearTimeout(timer);
  };
}
