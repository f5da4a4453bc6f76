// What went wrong is reported from here, to the app's own server alone: no outside reporting service is connected.
import { Api } from '#core/api/Api.ts';
import { API_PATHS } from '#core/api/apiPaths.ts';
import { NETWORK_FAILURE } from '#core/api/ApiResult.ts';
import { textOf } from '#core/texts.ts';
import { device } from '#platform/device/device.ts';
import { CrashQueue } from './CrashQueue.ts';

/** The process's crash queue. */
export const CrashFallbackClass = new CrashQueue(async (events) => {
  const { success } = await new Api().post(API_PATHS.POST_CRASH_FALLBACK, { events, source: 'app-fallback' });
  return success;
});

const PATTERN =
  /network request failed|network error|failed to fetch|timed?\s*out|\babort(ed)?\b|ECONNREFUSED|ECONNRESET|ENOTFOUND|ENETUNREACH|EHOSTUNREACH/i;

/** Tells a missing or broken network from a fault of the app. What this claims is never reported. */
export function isNetworkRelated(value: unknown): boolean {
  if (typeof value !== 'object' || value === null) return false;
  const { isNetworkError, errCode, name, message } = value as Record<string, unknown>;
  return (
    isNetworkError === true ||
    errCode === NETWORK_FAILURE ||
    PATTERN.test(`${textOf(name)} ${textOf(message)}`)
  );
}

/** For errors that the app survived. */
export const SentryUtils = {
  reportException(error: unknown): void {
    if (!isNetworkRelated(error)) CrashFallbackClass.captureCritical(error);
  },
};

let isInstalled = false;

/** Reports what nobody caught, before the handler that was there deals with it. Only the first call counts. */
export function installGlobalFatalHandler(): void {
  if (isInstalled) return;
  isInstalled = true;
  const previous = device.globalErrors.getHandler();
  device.globalErrors.setHandler((error, isFatal) => {
    if (isFatal && !isNetworkRelated(error)) CrashFallbackClass.captureFatal(error);
    previous(error, isFatal);
  });
}
