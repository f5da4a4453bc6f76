// What is only for a synchronisation that has gone wrong: fetching everything anew.
import { useState } from 'react';
import { RunCell } from '#ui/settings/RunCell.tsx';
import { SettingGroup } from '#ui/settings/SettingGroup.tsx';
import css from '#ui/settings/settingsPage.module.css';
import { BaseStore } from '#services/BaseStore.ts';
import { screenObserver } from '#services/screenObserver.tsx';
import { useStores } from '#services/useStores.ts';
import { syncHandler } from '#sync/syncHandler.ts';
import { showToastError } from '#ui/overlays/showToast.ts';

/**
 * Offers a single action, a reset that drops the local data and syncs anew, behind a dialog with
 * this text. Pressing the cell just opens the dialog; its confirming button starts reset, which
 * marks the cell as running and waits for syncHandler. A failure is shown as a toast and leaves
 * the page in use.
 */
const WARNING = `重置同步将会：

❌ 删除本地所有数据
🚫 此操作无法撤销

⚡️ 仅在数据出现严重同步问题时使用！`;

/**
 * useLab serves as the render function of the page, which is why it can call hooks and returns the
 * markup.
 */
export const ExperimentalFeaturesPage = screenObserver(BaseStore, useLab, {
  navProps: { title: '实验室' },
  showSafeBottom: true,
});

function useLab() {
  const { dialogStore } = useStores();
  const [isResetting, setIsResetting] = useState(false);
  const reset = async () => {
    setIsResetting(true);
    const { success, message } = await syncHandler.resetAndSync();
    // After a success the app starts anew, without this page.
    if (success) return;
    showToastError({ text1: message });
    // Reached after a reported failure only, and makes the cell ready for another try.
    setIsResetting(false);
  };
  const ask = () =>
    dialogStore.show({
      title: '⚠️ 危险操作警告',
      detail: WARNING,
      cancelText: '我再想想',
      onPressCancel: () => {},
      sureText: '确认重置',
      sureProps: { color: 'var(--warn)' },
      onPressSure: () => void reset(),
    });
  return (
    <div className={`scroller ${css.page}`}>
      <p className={css.note}>这里包含一些实验性功能和高级选项，请谨慎使用。</p>
      <SettingGroup hint="删除本地数据并重新下载">
        <RunCell title="重置同步" isRunning={isResetting} onPress={ask} />
      </SettingGroup>
    </div>
  );
}
