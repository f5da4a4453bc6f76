// How this device describes itself to the server.
import { device } from '#platform/device/device.ts';
import { PLATFORM } from './constants.ts';
import type { UserDeviceInfo } from './shared/GlobalConst.ts';
import { currentOwner } from './shared/SharedCommon.ts';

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
