// Shows what the server tells other versions of the app, without installing them.
import { useState } from 'react';
import { AppLogger } from '#core/diagnostics/Logger.ts';
import { device } from '#platform/device/device.ts';
import { useObserved } from '#core/screen/useObserved.ts';
import { appVersion } from '#settings/about/appVersion.ts';
import {
  runVersionCheck,
  UPDATE_DISMISS_KEY,
  UPDATE_SEEN_IMPORTANT_KEY,
} from '#settings/about/runVersionCheck.ts';
import { rootNavigation } from '#services/RootRoutes.ts';
import { useStores } from '#services/useStores.ts';
import { showToastError, showToastSuccess } from '#ui/overlays/showToast.ts';
import { TestField } from './TestField.tsx';
import { ActionChip, ActionChips } from './TestSection.tsx';
import css from './TestPanel.module.css';

export function VersionTestPanel() {
  const { dialogStore } = useStores();
  // Starts with the override in force; afterwards the field is on its own, and restoring the
  // installed version doesn't empty it.
  const [version, setVersion] = useState(appVersion.override ?? '');
  // Observed, so the line above the field follows `setOverride`.
  const effective = useObserved(() => appVersion.effective);
  const installed = device.info.appVersion;
  // The keys are the chips' labels and React keys, and their order here is the order on the
  // screen.
  const chips = {
    使用这个版本: () => apply(version.trim()),
    恢复本机版本: () => apply(''),
    // This chip and the next differ in the second argument alone: false for a cold start, true for
    // a check the user asks for.
    模拟冷启动: () => void runVersionCheck(dialogStore, false),
    模拟检查更新: () => void runVersionCheck(dialogStore, true),
    打开更新日志: () => rootNavigation.navigate('ChangelogPage'),
    清除看过和以后再说: () => void forgetAnswers(),
  };
  return (
    <div className={css.panel}>
      <p>
        当前按 {effective} 检查{effective === installed ? '（本机）' : `，本机是 ${installed}`}
      </p>
      <TestField placeholder="例如 2.1.23" inputMode="decimal" value={version} onChangeText={setVersion} />
      <ActionChips>
        {Object.entries(chips).map(([label, onPress]) => (
          <ActionChip key={label} label={label} onPress={onPress} />
        ))}
      </ActionChips>
    </div>
  );
}

/** An empty version is the installed one. */
function apply(version: string): void {
  // `2.1.23` passes; `2.1` and `v2.1.23` are refused and leave the override as it was. The empty
  // text skips the pattern.
  if (version !== '' && !/^\d+\.\d+\.\d+$/.test(version)) {
    showToastError({ text1: '版本号要写成 x.y.z' });
    return;
  }
  appVersion.setOverride(version);
  showToastSuccess({ text1: version ? `检查按 ${version}` : `已恢复本机 ${device.info.appVersion}` });
}

/**
 * Called without being awaited, so a failure is caught here: it goes to the log, and the success
 * toast is left out.
 */
async function forgetAnswers(): Promise<void> {
  try {
    await device.keyValue.remove(UPDATE_DISMISS_KEY, UPDATE_SEEN_IMPORTANT_KEY);
    showToastSuccess({ text1: '已清除看过和以后再说' });
  } catch (error) {
    AppLogger.warn('更新提示的回答未能清除', error);
  }
}
