// Turns the diary's password on and off, says when it is asked for again, and leads to a new one.
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { updateDiaryPasswordSettings } from '#core/records/preferenceDocs.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import { GenericSettingCell } from '#ui/settings/GenericSettingCell.tsx';
import { OptionsSheet } from '#settings/preferences/OptionsSheet.tsx';
import { SettingGroup } from '#ui/settings/SettingGroup.tsx';
import { SettingTips } from '#ui/settings/SettingTips.tsx';
import { rootNavigation } from '#services/RootRoutes.ts';
import { useStores, useUser } from '#services/useStores.ts';
import { SwitchCell } from '#ui/controls/SwitchCell.tsx';
import { diaryLockStore } from './DiaryLockStore.ts';
import { SetPasswordModal } from './SetPasswordModal.tsx';
import { showPasswordVerifyDialog } from './showPasswordVerifyDialog.tsx';
import { whenUnlocked } from './whenUnlocked.ts';

interface PrivacySectionProps {
  /** Makes a group of its own of the time after which the diary locks. */
  timeoutTips?: string;
}

/**
 * The time until locking appears once in either layout: with `timeoutTips` in a group of its own,
 * without it right below the switch. Without a password only the switch is left, as there is
 * nothing to time or to reset.
 */
export const PrivacySection = observer(function PrivacySection({ timeoutTips }: PrivacySectionProps) {
  // Read during render, so the observer draws the rows anew as soon as a password is set or
  // removed.
  const { hasPassword } = diaryLockStore;
  return (
    <>
      <SettingTips tips="密码保护" />
      <SettingGroup>
        <PasswordSwitch />
        {hasPassword && !timeoutTips && <TimeoutRow />}
      </SettingGroup>
      {hasPassword && timeoutTips && (
        <>
          <SettingTips tips={timeoutTips} />
          <SettingGroup>
            <TimeoutRow />
          </SettingGroup>
        </>
      )}
      {hasPassword && (
        <>
          <SettingTips tips="密码管理" />
          <SettingGroup>
            <GenericSettingCell
              title="重置密码"
              detail="通过邮箱验证"
              onPress={() => rootNavigation.navigate('EmailVerifyPage', { mode: 'reset' })}
            />
          </SettingGroup>
        </>
      )}
    </>
  );
});

/**
 * The switch has no state of its own: its value is the store's `hasPassword`. Turning it only
 * opens a dialog, so one that is cancelled leaves the switch where it was.
 */
const PasswordSwitch = observer(function PasswordSwitch() {
  const { dialogStore } = useStores();
  const { email } = useUser();
  const [isSetting, setIsSetting] = useState(false);
  // Serves success and cancelling alike, because the outcome reaches the switch through the store
  // and not through the dialog.
  const endSetting = () => setIsSetting(false);

  const turnOn = () => {
    // A forgotten password can be replaced only by way of a code sent by e-mail. Without an
    // address the user could be shut out of the diary, so binding one comes first.
    if (email) setIsSetting(true);
    else
      dialogStore.show({
        title: '提示',
        detail: '开启日记密码需要先绑定邮箱，用于密码找回',
        cancelText: '取消',
        // Declining changes nothing, and the password stays off.
        onPressCancel: () => {},
        sureText: '去绑定',
        onPressSure: () => rootNavigation.navigate('BindEmailPage'),
      });
  };
  return (
    <>
      <SwitchCell
        title="启用密码保护"
        subtitle={email ? '开启后访问日记需要验证密码' : '需要先绑定邮箱才能开启'}
        value={diaryLockStore.hasPassword}
        onValueChange={(isOn) => (isOn ? turnOn() : showPasswordVerifyDialog({ onSuccess: turnOff }))}
      />
      <SetPasswordModal visible={isSetting} onSuccess={endSetting} onCancel={endSetting} />
    </>
  );
});

/**
 * Runs only after the present password was given. The null digest reads as an empty password in
 * `readSettings`, and when the store is told of the change it counts the diary as open. The
 * timeout goes back to 0 along with it, all in a single write.
 */
const turnOff = () =>
  currentOwner().realm.write(() =>
    updateDiaryPasswordSettings({
      diaryPassword: null,
      diaryBiometricEnabled: false,
      diaryLockTimeoutMinutes: 0,
    }),
  );

/**
 * 0 gives '立即' and 5 gives '5 分钟后'. The row and the sheet share this, so both word a time alike.
 */
const describeTimeout = (minutes: number) => (minutes === 0 ? '立即' : `${minutes} 分钟后`);

/**
 * Minutes, as the preference stores them. With 0 any return after an absence of five seconds or
 * more locks: 3 seconds away leaves the diary open, 6 seconds locks it. With 5 the lock needs
 * 300000 milliseconds since the last verification.
 */
const TIMEOUTS = [0, 1, 5, 15, 30].map((value) => ({ value, label: describeTimeout(value) }));

const TimeoutRow = observer(function TimeoutRow() {
  const { bottomModalStore } = useStores();
  const change = (lockTimeoutMinutes: number) => {
    // The sheet is told to close before the lock is asked, and its closing is not waited for.
    void bottomModalStore.hide();
    // It may have locked while the sheet was open.
    whenUnlocked(() => diaryLockStore.updateSettings({ lockTimeoutMinutes }));
  };
  // The selected value is passed as a function that reads the store, so the sheet can ask for the
  // current one and not just that of the moment it was opened.
  const choose = () =>
    bottomModalStore.show({
      contentHeight: ['auto'],
      modalProps: { label: '自动锁定' },
      renderContent: () => (
        <OptionsSheet
          title="自动锁定"
          note="离开 App 后，超过该时间再返回需要重新验证"
          options={TIMEOUTS}
          getSelected={() => diaryLockStore.lockTimeoutMinutes}
          onSelect={change}
        />
      ),
    });
  return (
    <GenericSettingCell
      title="自动锁定"
      detail={describeTimeout(diaryLockStore.lockTimeoutMinutes)}
      // A longer time would open a diary that is locked now.
      onPress={() => whenUnlocked(choose)}
    />
  );
});
