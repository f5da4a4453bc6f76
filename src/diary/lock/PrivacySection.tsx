// Turns the diary's password on and off, says when it is asked for again, and leads to a new one.
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { updateDiaryPasswordSettings } from '#core/records/preferenceDocs.ts';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import { GenericSettingCell } from '#settings/GenericSettingCell.tsx';
import { SettingTips } from '#settings/SettingTips.tsx';
import { rootNavigation } from '#shell/services/RootRoutes.ts';
import { useStores, useUser } from '#shell/services/useStores.ts';
import { SelectCell } from '#ui/controls/SelectCell.tsx';
import { SwitchCell } from '#ui/controls/SwitchCell.tsx';
import { HeaderModal } from '#ui/overlays/HeaderModal.tsx';
import { diaryLockStore } from './DiaryLockStore.ts';
import css from './PrivacySection.module.css';
import { SetPasswordModal } from './SetPasswordModal.tsx';
import { showPasswordVerifyDialog } from './showPasswordVerifyDialog.tsx';
import { whenUnlocked } from './whenUnlocked.ts';

const ALONE = { borderRadius: 'var(--r-8)' };
const FIRST = { borderRadius: 'var(--r-8) var(--r-8) 0 0' };
const LAST = { borderRadius: '0 0 var(--r-8) var(--r-8)' };

interface PrivacySectionProps {
  /** Makes a group of its own of the time after which the diary locks. */
  timeoutTips?: string;
}

export const PrivacySection = observer(function PrivacySection({ timeoutTips }: PrivacySectionProps) {
  const { hasPassword } = diaryLockStore;
  const isOneGroup = hasPassword && !timeoutTips;
  return (
    <>
      <SettingTips tips="密码保护" />
      <PasswordSwitch style={isOneGroup ? FIRST : ALONE} />
      {hasPassword && (
        <>
          {timeoutTips ? <SettingTips tips={timeoutTips} /> : <div className={css.separator} />}
          <TimeoutRow style={isOneGroup ? LAST : ALONE} />
          <SettingTips tips="密码管理" />
          <GenericSettingCell
            title="重置密码"
            detail="通过邮箱验证"
            style={ALONE}
            onPress={() => rootNavigation.navigate('EmailVerifyPage', { mode: 'reset' })}
          />
        </>
      )}
    </>
  );
});

interface RowProps {
  /** The corners that it has in its group. */
  style: { borderRadius: string };
}

const PasswordSwitch = observer(function PasswordSwitch({ style }: RowProps) {
  const { dialogStore } = useStores();
  const { email } = useUser();
  const [isSetting, setIsSetting] = useState(false);
  const endSetting = () => setIsSetting(false);

  const turnOn = () => {
    if (email) setIsSetting(true);
    else
      dialogStore.show({
        title: '提示',
        detail: '开启日记密码需要先绑定邮箱，用于密码找回',
        cancelText: '取消',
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
        style={style}
        onValueChange={(isOn) => (isOn ? turnOn() : showPasswordVerifyDialog({ onSuccess: turnOff }))}
      />
      <SetPasswordModal visible={isSetting} onSuccess={endSetting} onCancel={endSetting} />
    </>
  );
});

const turnOff = () =>
  currentOwner().realm.write(() =>
    updateDiaryPasswordSettings({
      diaryPassword: null,
      diaryBiometricEnabled: false,
      diaryLockTimeoutMinutes: 0,
    }),
  );

const TIMEOUTS = [0, 1, 5, 15, 30];

const describeTimeout = (minutes: number) => (minutes === 0 ? '立即' : `${minutes} 分钟后`);

const TimeoutRow = observer(function TimeoutRow({ style }: RowProps) {
  const { bottomModalStore } = useStores();
  const choose = () =>
    bottomModalStore.show({
      contentHeight: ['auto'],
      modalProps: { label: '自动锁定' },
      renderContent: () => <TimeoutChoice onChosen={() => void bottomModalStore.hide()} />,
    });
  return (
    <GenericSettingCell
      title="自动锁定"
      detail={describeTimeout(diaryLockStore.lockTimeoutMinutes)}
      style={style}
      // A longer time would open a diary that is locked now.
      onPress={() => whenUnlocked(choose)}
    />
  );
});

const TimeoutChoice = observer(function TimeoutChoice({ onChosen }: { onChosen: () => void }) {
  const bottom = useSafeAreaStore((store) => store.bottom);
  const choose = (lockTimeoutMinutes: number) => {
    onChosen();
    // It may have locked while the sheet was open.
    whenUnlocked(() => diaryLockStore.updateSettings({ lockTimeoutMinutes }));
  };
  return (
    <div style={{ paddingBottom: Math.max(bottom, 34) + 16 }}>
      <HeaderModal title="自动锁定" />
      <p className={css.note}>离开 App 后，超过该时间再返回需要重新验证</p>
      {TIMEOUTS.map((minutes) => (
        <SelectCell
          key={minutes}
          title={describeTimeout(minutes)}
          isSelected={minutes === diaryLockStore.lockTimeoutMinutes}
          onPress={() => choose(minutes)}
        />
      ))}
    </div>
  );
});
