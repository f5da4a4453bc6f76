// Reports what nobody caught, before the handler that was there deals with it.
import { device } from '#platform/device/device.ts';
import { CrashFallbackClass } from './CrashFallbackClass.ts';
import { isNetworkRelated } from './isNetworkRelated.ts';

let isInstalled = false;

/** Only the first call counts. */
export function installGlobalFatalHandler(): void {
  if (isInstalled) return;
  isInstalled = true;
  const previous = device.globalErrors.getHandler();
  device.globalErrors.setHandler((error, isFatal) => {
    if (isFatal && !isNetworkRelated(error)) CrashFallbackClass.captureFatal(error);
    previous(error, isFatal);
  });
}
