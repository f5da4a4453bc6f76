// Where a phone gets the next version: the store that installed the app, or the server for whoever installed the package by hand.
import { PACKAGE_NAME, PLAY_STORE_LINK, SITE_ADDRESS } from '#core/settings.ts';
import { device } from '#platform/device/device.ts';

/** By the store's package; the app's own name follows. */
const STORES: Readonly<Record<string, string>> = {
  'com.huawei.appmarket': 'appmarket://details?id=',
  'com.hihonor.appmarket': 'honormarket://details?id=',
  'com.xiaomi.market': 'mimarket://details?id=',
  'com.bbk.appstore': 'vivomarket://details?id=',
  'com.tencent.android.qqdownloader': 'tmast://appdetails?pname=',
};

/** The system's own installer is no store. */
const isByHand = (installer: string) => installer === '' || installer.endsWith('.packageinstaller');

/** Whether the next version is the package that the server has built. Browsers fetch theirs themselves. */
export const takesPackage = (): boolean => device.updates === null && isByHand(device.info.installerPackage);

/** A store that isn't known here answers to Google's address. */
export function androidStoreUrl(installer: string): string {
  if (isByHand(installer)) return `${SITE_ADDRESS}kestova.apk`;
  const store = STORES[installer];
  return store ? store + PACKAGE_NAME : PLAY_STORE_LINK;
}

/** Rejects when nothing on the phone opens any of the addresses. */
export async function openAppStore(): Promise<void> {
  const url = androidStoreUrl(device.info.installerPackage);
  try {
    await device.links.open(url);
  } catch (error) {
    if (url === PLAY_STORE_LINK) throw error;
    await device.links.open(PLAY_STORE_LINK);
  }
}
