// The sessions that were signed out on this device, by the server's names for them. A server that goes on from an earlier backup has
// forgotten their end, and whoever kept a copy of such a token could use it again.
import * as v from 'valibot';
import { AppLogger } from '#core/diagnostics/Logger.ts';
import { device } from '#platform/device/device.ts';
import { type ApiResult } from '#core/api/ApiResult.ts';

const ENDED_SESSIONS = 'ENDED_SESSIONS';
/** The server takes no more. */
const MOST = 20;

const names = v.fallback(v.array(v.string()), []);
const signedOut = v.object({ session: v.string() });

/** Never rejects, as the one below. */
export async function listEndedSessions(): Promise<string[]> {
  try {
    return v.parse(names, JSON.parse((await device.keyValue.get(ENDED_SESSIONS)) ?? '[]'));
  } catch (error) {
    AppLogger.warn('已退出的会话无法读取', error);
    return [];
  }
}

/** `result`: the server's answer to the sign-out. */
export async function noteEndedSession({ data }: ApiResult): Promise<void> {
  if (!v.is(signedOut, data)) return;
  const latest = [...(await listEndedSessions()), data.session].slice(-MOST);
  await device.keyValue
    .set(ENDED_SESSIONS, JSON.stringify(latest))
    .catch((error: unknown) => AppLogger.warn('已退出的会话无法记录', error));
}
