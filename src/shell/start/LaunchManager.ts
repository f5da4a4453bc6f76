// What has to be known before anybody is signed in. It runs with every start, soft restarts included.
import { Api } from '#core/api/Api.ts';
import { STORAGE_LAST_USERID } from '#core/constants.ts';
import { getUserDeviceInfo } from '#core/api/deviceDescriptions.ts';
import { CrashFallbackClass, installGlobalFatalHandler } from '#core/diagnostics/CrashFallbackClass.ts';
import { AppLogger } from '#core/diagnostics/Logger.ts';
import { GlobalConst } from '#core/shared/GlobalConst.ts';
import { WX_APP_ID, WX_UNIVERSAL_LINK } from '#core/settings.ts';
import { Shared } from '#core/shared/Shared.ts';
import { StorageUtil } from '#core/shared/StorageUtil.ts';
import { eisenhowerStore } from '#home/quadrants/eisenhowerStore.ts';
import { device } from '#platform/device/device.ts';

export const LaunchManager = {
  /** Never rejects. A step that fails leaves its own values as they were and holds up no other. */
  async init(): Promise<void> {
    const steps = [startDiagnostics, describeDevice, tellPhone, restoreIds, restoreQuadrants];
    const outcomes = await Promise.allSettled(steps.map(async (step) => step()));
    for (const outcome of outcomes) {
      if (outcome.status === 'rejected') AppLogger.error('应用初始化失败:', outcome.reason);
    }
    void initWxApp();
  },
};

/** First of all, so that faults of the others are reported. */
function startDiagnostics(): void {
  const { appVersion, buildNumber } = device.info;
  CrashFallbackClass.init({ release: appVersion, dist: buildNumber });
  installGlobalFatalHandler();
}

async function describeDevice(): Promise<void> {
  GlobalConst.deviceInfo = await getUserDeviceInfo();
}

function tellPhone(): void {
  device.authManager?.updateBaseUrl(new Api().getBaseUrl());
}

async function restoreIds(): Promise<void> {
  [Shared.lastQBid, Shared.drawerType] = await Promise.all([
    StorageUtil.getStringWithKey(STORAGE_LAST_USERID),
    StorageUtil.getDrawerType(),
  ]);
}

/** They may be the first page. */
const restoreQuadrants = () => eisenhowerStore.restore();

/** A failure is tried again with the next start. */
async function initWxApp(): Promise<void> {
  if (GlobalConst.hasInitWx || !device.weChat || !WX_APP_ID) return;
  try {
    GlobalConst.hasInitWx = await device.weChat.registerApp(WX_APP_ID, WX_UNIVERSAL_LINK);
  } catch (error) {
    AppLogger.warn('微信注册失败', error);
  }
}
