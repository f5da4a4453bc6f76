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

/** A store that isn't known here answers to Google's address. The system's own installer is no store. */
export function androidStoreUrl(installer: string): string {
  if (installer === '' || installer.endsWith('.packageinstaller')) return `${SITE_ADDRESS}kestova.apk`;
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
