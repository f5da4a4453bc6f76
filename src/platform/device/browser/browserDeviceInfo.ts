// What a browser tells of its device: little. What it doesn't tell is an empty text.
import { version } from '../../../../package.json';
import type { DeviceInfo } from '#platform/device/device.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import { type DeviceDatabase, installationValue } from './deviceDatabase.ts';

interface ClientHints {
  platform?: string;
  platformVersion?: string;
  model?: string;
}

/** Only some browsers have it, and not on insecure addresses. */
type NavigatorWithHints = Navigator & {
  userAgentData?: { getHighEntropyValues(names: string[]): Promise<ClientHints> };
};

/** Layout pixels of the shorter side, the bound that Android uses too. */
const SMALLEST_TABLET = 600;

export async function browserDeviceInfo(database: DeviceDatabase): Promise<DeviceInfo> {
  const { userAgentData } = navigator as NavigatorWithHints;
  const hints = (await userAgentData?.getHighEntropyValues(['model', 'platformVersion'])) ?? {};
  const model = hints.model ?? '';
  // "Mozilla/5.0 (iPhone; …": the first word in brackets is the platform.
  const platform = hints.platform ?? /\(([^;)]+)/.exec(navigator.userAgent)?.[1] ?? '';
  return {
    appVersion: version,
    buildNumber: '',
    model,
    brand: '',
    osVersion: hints.platformVersion ?? '',
    isTablet:
      matchMedia('(pointer: coarse)').matches && Math.min(screen.width, screen.height) >= SMALLEST_TABLET,
    get pixelRatio() {
      return window.devicePixelRatio;
    },
    installerPackage: '',
    getDeviceName: () => Promise.resolve(model || platform),
    getUniqueId: () => installationValue(database, 'deviceId', newObjectId),
  };
}
