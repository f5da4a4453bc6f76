// The process's crash queue, which reports to the app's own server.
import { Api } from '#core/api/Api.ts';
import { API_PATHS } from '#core/api/apiPaths.ts';
import { CrashQueue } from './CrashQueue.ts';

export const CrashFallbackClass = new CrashQueue(async (events) => {
  const { success } = await new Api().post(API_PATHS.POST_CRASH_FALLBACK, { events, source: 'app-fallback' });
  return success;
});
