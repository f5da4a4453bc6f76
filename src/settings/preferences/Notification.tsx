// Whether reminders get through, and the way to the system settings that hold them up.
import { useEffect, useState } from 'react';
import { device, type SystemSettings } from '#platform/device/device.ts';
import { GenericSettingCell } from '#ui/settings/GenericSettingCell.tsx';
import { SettingGroup } from '#ui/settings/SettingGroup.tsx';
import css from '#ui/settings/settingsPage.module.css';
import { BaseStore } from '#services/BaseStore.ts';
import { screenObserver } from '#services/screenObserver.tsx';
import { useStores } from '#services/useStores.ts';
import { tellWhereToAllow } from '#tasks/reminders/ringPermission.ts';
import { getNotificationStatus } from '#tasks/reminders/taskNotifications.ts';
import { SwitchCell } from '#ui/controls/SwitchCell.tsx';
import { IconFont } from '#ui/icons/IconFont.tsx';
import ownCss from './Notification.module.css';

/**
 * `device.systemSettings` decides which half is shown: rows that lead to the system, or the note
 * for browsers. Passing it on as a prop spares `SystemRows` from testing it again.
 */
export const Notification = screenObserver(
  BaseStore,
  () => (
    <div className={`scroller ${css.page}`}>
      <PermissionSwitch />
      {device.systemSettings ? (
        <SystemRows systemSettings={device.systemSettings} />
      ) : (
        <p className={css.note}>在浏览器中，只有打开Kestova时才会收到任务提醒。</p>
      )}
    </div>
  ),
  { navProps: { title: '通知' }, showSafeBottom: true },
);

/** Asks at once, and whenever the user comes back, perhaps from the system's settings. */
function useDeviceAnswer(ask: () => Promise<boolean>) {
  // False until the first answer arrives, so the permission switch starts as off and the battery
  // row as ignored.
  const [answer, setAnswer] = useState(false);
  // Runs again when `ask` changes, so callers must pass a function that stays the same between
  // draws. One written inline would subscribe and ask anew after each draw. What `subscribe`
  // returns serves as the cleanup.
  useEffect(() => {
    const refresh = () => void ask().then(setAnswer);
    refresh();
    return device.appState.subscribe((state) => {
      if (state === 'active') refresh();
    });
  }, [ask]);
  // The setter goes out too, so that a caller can show a state before it is confirmed. The next
  // answer from the device replaces it.
  return [answer, setAnswer] as const;
}

function PermissionSwitch() {
  const [isAllowed, setIsAllowed] = useDeviceAnswer(getNotificationStatus);
  // Turning off changes just what is shown, and the device's answer takes over again when the app
  // next becomes active. Turning on asks for the permission and then checks whether it was given.
  const turn = async (isOn: boolean) => {
    // Set before the waiting starts, so the switch answers the press at once.
    setIsAllowed(isOn);
    // The app can't give the permission back.
    if (!isOn) return;
    await device.notifications.requestPermission();
    // Asked through the same function that feeds the switch, so both go by the same answer.
    const isNowAllowed = await getNotificationStatus();
    if (isNowAllowed) return;
    // Where system settings can be opened, the switch stays on for now: coming back makes the app
    // active, and `useDeviceAnswer` then corrects it. Elsewhere it is put back at once and the
    // user is told where to allow it.
    if (device.systemSettings) {
      await device.systemSettings.openNotifications();
      return;
    }
    setIsAllowed(false);
    tellWhereToAllow();
  };
  return (
    <SettingGroup style={{ marginTop: 16 }}>
      <SwitchCell title="启用通知" value={isAllowed} onValueChange={(isOn) => void turn(isOn)} />
    </SettingGroup>
  );
}

function SystemRows({ systemSettings }: { systemSettings: SystemSettings }) {
  // The method is passed without its object, so it must not rely on `this`.
  const [isOptimized] = useDeviceAnswer(systemSettings.isBatteryOptimized);
  const { dialogStore } = useStores();
  // Whether the app may launch by itself isn't asked anywhere here, so this row shows no state. It
  // explains the steps first and opens the settings once the user agrees.
  const explainAutoLaunch = () =>
    dialogStore.show({
      title: '提示',
      detail: '请前往【设置】-【权限隐私】-【自启动】将Kestova开关打开。',
      cancelText: '取消',
      cancelProps: { color: 'var(--sub-title)' },
      onPressCancel: () => {},
      sureText: '前往设置',
      sureProps: { color: 'var(--main-text)' },
      onPressSure: () => void systemSettings.openApp(),
    });
  // While the battery is optimised for the app, the row has an arrow and leads to the setting.
  // Otherwise it shows the tick and has no `onPress`, as nothing is left to do.
  return (
    <>
      <p className={ownCss.advice}>为了确保任务提醒不被拦截，我们建议您优化以下选项，确保准时提醒。</p>
      <SettingGroup hint="防止Kestova被系统清理掉，请允许Kestova'忽略电池优化'。">
        <GenericSettingCell
          title="忽略电池优化"
          icon="icon_battery"
          showArrow={isOptimized}
          renderRight={() => (isOptimized ? '去忽略' : <Ignored />)}
          onPress={isOptimized ? () => void systemSettings.openBatteryOptimization() : undefined}
        />
      </SettingGroup>
      <SettingGroup style={{ marginTop: 16 }} hint="防止应用被终止后收不到通知">
        <GenericSettingCell title="允许应用自启动" icon="icon_launch" onPress={explainAutoLaunch} />
      </SettingGroup>
    </>
  );
}

const Ignored = () => (
  <span className={ownCss.ignored}>
    已忽略
    <IconFont name="icon_select" size={18} />
  </span>
);
