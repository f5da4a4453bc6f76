// When the data was last safe on the server, a sync by hand, and the periodic one.
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { GenericSettingCell } from '#ui/settings/GenericSettingCell.tsx';
import { RunCell } from '#ui/settings/RunCell.tsx';
import { syncByHand, useLastSyncText } from '#settings/lastSync.ts';
import { SettingGroup } from '#ui/settings/SettingGroup.tsx';
import css from '#ui/settings/settingsPage.module.css';
import { SettingTips } from '#ui/settings/SettingTips.tsx';
import { BaseStore } from '#services/BaseStore.ts';
import { NavBar } from '#services/NavBar.tsx';
import { rootNavigation } from '#services/RootRoutes.ts';
import { screenObserver } from '#services/screenObserver.tsx';
import { useStores, useUser } from '#services/useStores.ts';
import { SYNC_FREQUENCY_OPTIONS, syncSettingsStore } from '#sync/triggers/syncSettingsStore.ts';
import { SelectCell } from '#ui/controls/SelectCell.tsx';
import { SwitchCell } from '#ui/controls/SwitchCell.tsx';
import { HeaderModal } from '#ui/overlays/HeaderModal.tsx';
import { showToastSuccess } from '#ui/overlays/showToast.ts';
import ownCss from './SyncManagement.module.css';

/**
 * Puts together the screen for synchronisation from three blocks that don't know of each other:
 * the last sync, a run by hand and the periodic one. The run by hand keeps its progress in local
 * state. The switch, the frequency row and the frequency sheet share syncSettingsStore instead, so
 * a choice made in the sheet reaches the row behind it through the store. The button in the bar
 * leads on to the ExperimentalFeatures page.
 */
export const SyncManagement = screenObserver(BaseStore, () => (
  <>
    <NavBar
      title="同步管理"
      renderRightView={() => (
        <button
          type="button"
          className={ownCss.lab}
          onClick={() => rootNavigation.navigate('ExperimentalFeatures')}
        >
          实验室
        </button>
      )}
    />
    <div className={`scroller ${css.page}`}>
      <LastSync />
      <SettingTips tips="手动操作" />
      <SyncNow />
      <SettingTips tips="自动同步" />
      <PeriodicSync />
    </div>
  </>
));

/**
 * For a formal user the cell just shows the text and can't be pressed. For anyone else it shows a
 * fixed hint and becomes the way to the login page.
 */
const LastSync = observer(function LastSync() {
  const { isFormal } = useUser();
  // Runs for a visitor too, though the text isn't used then: a hook must not depend on a
  // condition.
  const lastSyncText = useLastSyncText();
  return (
    <SettingGroup
      style={{ marginTop: 16 }}
      hint="系统会在关键节点（如应用启动、重要操作）自动同步数据，同步间隔由系统智能控制"
    >
      <GenericSettingCell
        title="数据同步"
        detail={isFormal ? lastSyncText : '登录后自动开启'}
        showArrow={false}
        onPress={isFormal ? undefined : () => rootNavigation.navigate('LoginPage')}
      />
    </SettingGroup>
  );
});

function SyncNow() {
  const [isRunning, setIsRunning] = useState(false);
  const sync = async () => {
    // Set before the wait, so that RunCell shows the run from its start until syncByHand resolves.
    setIsRunning(true);
    await syncByHand();
    setIsRunning(false);
  };
  return (
    <SettingGroup hint="立即执行一次完整同步">
      <RunCell title="立即同步" isRunning={isRunning} onPress={() => void sync()} />
    </SettingGroup>
  );
}

/**
 * The switch doesn't keep the new value itself: it gets it back from the store as autoSyncEnabled.
 */
function turn(isOn: boolean): void {
  syncSettingsStore.setAutoSyncEnabled(isOn);
  showToastSuccess({ text1: isOn ? '自动同步已开启' : '自动同步已关闭' });
}

const PeriodicSync = observer(function PeriodicSync() {
  const { bottomModalStore, dialogStore } = useStores();
  const { autoSyncEnabled, syncFrequency } = syncSettingsStore;
  const chooseFrequency = () =>
    bottomModalStore.show({
      contentHeight: ['auto'],
      modalProps: { label: '同步频率' },
      renderContent: () => <FrequencySheet />,
    });
  // Takes the place of chooseFrequency while the periodic sync is off, so the sheet can't be
  // opened from the row in that state.
  const explain = () =>
    dialogStore.show({
      title: '提示',
      detail: '请先开启自动同步',
      sureText: '确定',
      onPressSure: () => {},
    });
  return (
    <SettingGroup hint="按照设定频率自动同步数据，确保多设备数据一致性">
      <SwitchCell title="开启自动同步" value={autoSyncEnabled} onValueChange={turn} />
      <GenericSettingCell
        title="同步频率"
        detail={syncSettingsStore.getFrequencyOption(syncFrequency)?.label ?? '5分钟'}
        onPress={autoSyncEnabled ? chooseFrequency : explain}
      />
    </SettingGroup>
  );
});

/**
 * Reads the frequency from the store itself instead of getting it as a prop, because the sheet is
 * drawn by the modal store and not inside PeriodicSync.
 */
const FrequencySheet = observer(function FrequencySheet() {
  const { bottomModalStore } = useStores();
  // Stores the value, confirms it by its label and closes the sheet. An option labelled 5分钟 gives
  // the toast 同步频率已设置为5分钟.
  const choose = ({ value, label }: (typeof SYNC_FREQUENCY_OPTIONS)[number]) => {
    syncSettingsStore.setSyncFrequency(value);
    showToastSuccess({ text1: `同步频率已设置为${label}` });
    void bottomModalStore.hide();
  };
  return (
    <div className={ownCss.sheet}>
      <HeaderModal title="同步频率" />
      {SYNC_FREQUENCY_OPTIONS.map((option) => (
        <SelectCell
          key={option.value}
          title={`${option.label}   ${option.description}`}
          isSelected={option.value === syncSettingsStore.syncFrequency}
          onPress={() => choose(option)}
        />
      ))}
    </div>
  );
});
