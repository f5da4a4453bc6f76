// The two pages with the settings of the diary's password: from the profile, and from the further settings.
import css from '#ui/settings/settingsPage.module.css';
import { BaseStore } from '#services/BaseStore.ts';
import { screenObserver } from '#services/screenObserver.tsx';
import { PrivacySection } from './PrivacySection.tsx';

export const PrivacyPage = screenObserver(BaseStore, () => <Page />, {
  navProps: { title: '隐私与安全' },
  showSafeBottom: true,
});

export const PasswordSettingPage = screenObserver(BaseStore, () => <Page timeoutTips="需要验证时机" />, {
  navProps: { title: '日记密码' },
  showSafeBottom: true,
});

const Page = ({ timeoutTips }: { timeoutTips?: string }) => (
  <div className={`scroller ${css.page}`}>
    <PrivacySection timeoutTips={timeoutTips} />
  </div>
);
