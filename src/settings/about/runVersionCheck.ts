// Offers a newer version of the app, and tells what was new in the one that the user has. Unasked at each start; the About page
// asks for it too.
import { AppLogger } from '#core/diagnostics/Logger.ts';
import { toast } from '#core/ports.ts';
import { isImportantUpdate, versionToNumber } from '#core/versions.ts';
import { device } from '#platform/device/device.ts';
import type { DialogStore } from '#services/dialogs/DialogStore.ts';
import { untilUndisturbed } from '#services/dialogs/untilUndisturbed.ts';
import { appVersion } from './appVersion.ts';
import { openAppStore } from './openAppStore.ts';
import { presentRecentUpdates } from './presentRecentUpdates.tsx';
import { type ChangeLogEntry, versionCheck, type VersionEntry, versionLog } from './versionCalls.ts';

/** The version that the user put off. */
export const UPDATE_DISMISS_KEY = 'UPDATE_DISMISS_VERSION';
/** The newest important version that the user was told of. */
export const UPDATE_SEEN_IMPORTANT_KEY = 'UPDATE_SEEN_IMPORTANT_VERSION';

const MOST_HIGHLIGHTS = 3;
/** Milliseconds in which further presses on "立即更新" count for nothing. */
const PRESS_PAUSE = 1000;

/** `isManual`: the user asked, and is told whatever comes of it. Never rejects. */
export async function runVersionCheck(dialogStore: DialogStore, isManual: boolean): Promise<void> {
  try {
    const answer = await versionCheck(appVersion.effective);
    if (!answer) {
      if (isManual) toast.error({ text1: '检查失败，请稍后再试' });
      return;
    }
    const log = isManual || answer.forceUpdate ? null : await versionLog();
    // What comes unasked must not close the sheet in which the user is just writing. So nothing after this waits for the network.
    if (!isManual && !(await untilUndisturbed(dialogStore))) return;

    if (answer.forceUpdate) showForceUpdate(dialogStore, answer.forceUpdateDetail);
    else if (isManual) tellNewest(dialogStore, answer.newestVersion);
    else if (!(await showInstalledHighlight(log ?? [])) && answer.hasUpdate) {
      const { latestVersion } = answer;
      const dismissed = await device.keyValue.get(UPDATE_DISMISS_KEY);
      if (latestVersion && latestVersion.version !== dismissed)
        await dialogStore.offer(optionalUpdate(latestVersion));
    }
  } catch (error) {
    AppLogger.error('版本检查失败:', error);
    if (isManual) toast.error({ text1: '检查失败，请稍后再试' });
  }
}

function tellNewest(dialogStore: DialogStore, newest: VersionEntry | null | undefined): void {
  if (newest) dialogStore.show(optionalUpdate(newest));
  else toast.success({ text1: '已是最新版本' });
}

/** The important versions that the user has by now and was not told of. False: there were none. */
async function showInstalledHighlight(log: readonly ChangeLogEntry[]): Promise<boolean> {
  const seen = await device.keyValue.get(UPDATE_SEEN_IMPORTANT_KEY);
  const last = seen === null ? -1 : versionToNumber(seen);
  const current = versionToNumber(appVersion.effective);
  const isNew = (version: string) => versionToNumber(version) > last && versionToNumber(version) <= current;
  const highlights = log
    .filter(({ importance, version }) => isImportantUpdate(importance) && isNew(version))
    .slice(0, MOST_HIGHLIGHTS);
  const [newest] = highlights;
  if (!newest) return false;
  presentRecentUpdates(highlights, () => remember(UPDATE_SEEN_IMPORTANT_KEY, newest.version));
  return true;
}

/** The app can't be used any more: the dialog offers nothing that closes it. */
function showForceUpdate(dialogStore: DialogStore, detail?: string): void {
  dialogStore.show({
    title: '发现新版本',
    detail: detail || '请更新后再使用',
    isFinal: true,
    ...UPDATE_BUTTON,
  });
}

const optionalUpdate = ({ version, title, description }: VersionEntry) => ({
  title: title || '发现新版本',
  detail: description || title || '有新版本可以更新',
  cancelText: '以后再说',
  onPressCancel: () => remember(UPDATE_DISMISS_KEY, version),
  ...UPDATE_BUTTON,
});

/** If it is not kept, the user is only asked once more. */
const remember = (key: string, version: string): void =>
  void device.keyValue.set(key, version).catch((error: unknown) => AppLogger.warn('版本记录失败:', error));

let lastPress = -Infinity;

function update(): void {
  const isRepeated = performance.now() - lastPress < PRESS_PAUSE;
  lastPress = performance.now();
  if (isRepeated) return;
  void getUpdate();
}

/** Never rejects: the user is told of a failure. */
export async function getUpdate(): Promise<void> {
  const { updates } = device;
  try {
    if (!updates) await openAppStore();
    else if (!(await updates.install())) toast.info({ text1: '服务器还没有更新的版本，请稍后再试' });
  } catch (error) {
    AppLogger.warn('更新失败:', error);
    toast.error({ text1: updates ? '更新失败，请检查网络后重试' : '打开应用市场失败，请自行下载' });
  }
}

/** The dialog stays: if the update fails, it is still there to press. */
const UPDATE_BUTTON = {
  sureText: '立即更新',
  sureProps: { color: '#169689' },
  dismissOnSure: false,
  onPressSure: update,
};
