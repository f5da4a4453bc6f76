// What every call tells the server of the user, the device and the database.
import { PLATFORM } from '#core/constants.ts';
import { getDeviceTimezone } from '#core/dates/day.ts';
import { GlobalConst } from '#core/shared/GlobalConst.ts';
import { SharedCommon } from '#core/shared/SharedCommon.ts';
import { device } from '#platform/device/device.ts';

/** Headers carry no Chinese, and a device may be called anything. */
const escapeNonAscii = (json: string): string =>
  json.replace(/[^ -~]/g, (unit) => `\\u${unit.charCodeAt(0).toString(16).padStart(4, '0')}`);

/** An empty token is left out. */
export function requestHeaders(userId: string, token: string): Record<string, string> {
  return {
    Accept: 'application/json',
    'Content-Type': 'application/json',
    userid: userId,
    dbVersion: String(SharedCommon.realm?.schemaVersion ?? 1),
    version: device.info.appVersion,
    platform: PLATFORM,
    'x-timezone': getDeviceTimezone(),
    'x-device-info': escapeNonAscii(JSON.stringify(GlobalConst.deviceInfo)),
    ...(token !== '' && { Authorization: `Bearer ${token}` }),
  };
}
