// An account whose token the device has lost, as phones do that lose the key of their secrets. Its id and its database are still
// there, and a visitor has no other way back to them.
import { AppLogger } from '#core/diagnostics/Logger.ts';
import type { RenewalResult } from '#core/ports.ts';
import { openRealm, TLCommonManager } from '#core/records/openRealm.ts';
import { device } from '#platform/device/device.ts';
import { registerAgain } from './registerAgain.ts';
import { userStore } from './userStore.ts';

/** Never rejects. Refused for a formal account, whose user signs in again, and where nothing is left of a visitor's. */
export async function returnWithoutToken(qbid: string): Promise<RenewalResult> {
  try {
    const paths = await device.databases.databasePaths();
    if (!paths.includes(TLCommonManager.getRealmFile(qbid))) return 'refused';
    const token = newToken();
    const database = await openRealm(qbid);
    const result = await registerAgain(database, { qbid, token }).finally(() => database.close());
    if (result === 'renewed') userStore.setBoth(qbid, token);
    return result;
  } catch (error) {
    AppLogger.error('账号数据无法打开', error);
    return 'unreachable';
  }
}

/** As the server makes them: 32 bytes, in letters that an address may hold. */
const newToken = (): string =>
  btoa(String.fromCharCode(...device.random.getBytes(32)))
    .replaceAll('+', '-')
    .replaceAll('/', '_')
    .replace('=', '');
