// Brings the data up to date when the user comes back to the app.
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
    const hasReturned = before === 'background' && state === 'active';
    before = state;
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
