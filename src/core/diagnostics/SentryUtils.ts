// Reports of errors that the app survived. No outside reporting service is connected: they go to the app's own server alone.
import { CrashFallbackClass } from './CrashFallbackClass.ts';
import { isNetworkRelated } from './isNetworkRelated.ts';

export const SentryUtils = {
  reportException(error: unknown): void {
    if (!isNetworkRelated(error)) CrashFallbackClass.captureCritical(error);
  },
};
