// What the server is told of this device: at the start, with error reports, and with every call.
import { PLATFORM } from '#core/constants.ts';
import { getDeviceTimezone } from '#core/dates/day.ts';
import { GlobalConst, type UserDeviceInfo } from '#core/shared/GlobalConst.ts';
import { currentOwner, SharedCommon } from '#core/shared/SharedCommon.ts';
import { device } from '#platform/device/device.ts';

export async function getUserDeviceInfo(): Promise<UserDeviceInfo> {
  const { info } = device;
  const [deviceId, deviceName] = await Promise.all([info.getUniqueId(), info.getDeviceName()]);
  return { deviceId, deviceName, deviceModel: info.model, platform: PLATFORM, osVersion: info.osVersion };
}

export interface BaseDeviceInfo {
  platform: string;
  /** Of the app. */
  version: string;
  deviceModel: string;
  deviceBrand: string;
  /** Schema version of the open database. */
  dbVersion: number;
}

/** Goes with error reports of the sync. Throws while no database is open. */
export function getBaseDeviceInfo(): BaseDeviceInfo {
  const { appVersion, model, brand } = device.info;
  return {
    platform: PLATFORM,
    version: appVersion,
    deviceModel: model,
    deviceBrand: brand,
    dbVersion: currentOwner().realm.schemaVersion,
  };
}

/** Headers carry no Chinese, and a device may be called anything. */
const escapeNonAscii = (json: string): string =>
  json.replace(/[^ -~]/g, (unit) => `\\u${unit.charCodeAt(0).toString(16).padStart(4, '0')}`);

/** What every call tells of the user, the device and the database. An empty token is left out. */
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
