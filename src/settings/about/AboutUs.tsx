// What this app is, its updates, and how to reach its makers. Hidden in its header: the way into developer mode.
import { useRef } from 'react';
import { EVENT_REFRESH_APP } from '#core/constants.ts';
import { AppLogger, Logger, LogLevel } from '#core/diagnostics/Logger.ts';
import {
  ABOUT_FEEDBACK_EMAIL,
  ABOUT_GROUP_JOIN_URL,
  ABOUT_SOCIAL_PROFILE_URL,
  DEVELOPER_TAP_CODE,
  H5_PRIVACY,
  H5_USER_AGREEMENT,
} from '#core/settings.ts';
import { appEvents } from '#core/shared/appEvents.ts';
import { GlobalConst } from '#core/shared/GlobalConst.ts';
import { device } from '#platform/device/device.ts';
import { GenericSettingCell } from '#ui/settings/GenericSettingCell.tsx';
import { SettingGroup } from '#ui/settings/SettingGroup.tsx';
import css from '#ui/settings/settingsPage.module.css';
import { BaseStore } from '#services/BaseStore.ts';
import { rootNavigation } from '#services/RootRoutes.ts';
import { screenObserver } from '#services/screenObserver.tsx';
import { useStores } from '#services/useStores.ts';
import appIcon from '#ui/overlays/appIcon.svg';
import ownCss from './AboutUs.module.css';
import { runVersionCheck } from './runVersionCheck.ts';

export const AboutUs = screenObserver(
  BaseStore,
  () => (
    <div className={`scroller ${css.page} ${ownCss.page}`}>
      <header className={ownCss.header}>
        <img src={appIcon} alt="" />
        {`Kestova  v${device.info.appVersion}`}
        <TapZones />
      </header>
      <Versions />
      <Contacts />
      <SettingGroup>
        <LegalCell title="服务协议" url={H5_USER_AGREEMENT} />
        <LegalCell title="隐私声明" url={H5_PRIVACY} isLast />
      </SettingGroup>
    </div>
  ),
  { navProps: { title: '关于我们' }, showSafeBottom: true },
);

function Versions() {
  const { dialogStore } = useStores();
  return (
    <SettingGroup>
      <GenericSettingCell
        title="检查更新"
        showSeparator
        onPress={() => void runVersionCheck(dialogStore, true)}
      />
      <GenericSettingCell title="更新日志" onPress={() => rootNavigation.navigate('ChangelogPage')} />
    </SettingGroup>
  );
}

const CONTACTS = [
  { title: '【小红书】- 关注App最新动态', url: ABOUT_SOCIAL_PROFILE_URL },
  { title: '【 QQ群 】- 加入用户交流群', url: ABOUT_GROUP_JOIN_URL },
  { title: '【发邮件】- 和我们聊聊', url: ABOUT_FEEDBACK_EMAIL && `mailto:${ABOUT_FEEDBACK_EMAIL}` },
].filter(({ url }) => url !== '');

const Contacts = () =>
  CONTACTS.length > 0 && (
    <SettingGroup>
      {CONTACTS.map(({ title, url }, place) => (
        <GenericSettingCell
          key={title}
          title={title}
          showSeparator={place < CONTACTS.length - 1}
          onPress={() => void openLink(url)}
        />
      ))}
    </SettingGroup>
  );

/** Nothing can be done about an address that nobody opens. */
async function openLink(url: string): Promise<void> {
  try {
    await device.links.open(url);
  } catch (error) {
    AppLogger.warn('链接无法打开:', error);
  }
}

interface LegalCellProps {
  title: string;
  url: string;
  isLast?: boolean;
}

const LegalCell = ({ title, url, isLast = false }: LegalCellProps) => (
  <GenericSettingCell
    title={title}
    showSeparator={!isLast}
    onPress={() => rootNavigation.navigate('CommonWebPage', { title, url })}
  />
);

/** The letters stand for the zone at the top, at the bottom, and in the left and right corner. */
const ZONES = ['T', 'B', 'L', 'R'] as const;
const isCode = /^[TBLR]{8}$/.test(DEVELOPER_TAP_CODE);

/** Only the very first taps after the page has opened can be the code. */
function TapZones() {
  const taps = useRef('');
  const tap = (zone: string) => {
    taps.current += zone;
    if (!isCode || taps.current !== DEVELOPER_TAP_CODE) return;
    GlobalConst.showTestModal = true;
    // What the developers' tools report stands in plain lines.
    Logger.level = LogLevel.LOG;
    appEvents.emit(EVENT_REFRESH_APP);
  };
  return ZONES.map((zone) => (
    // Nobody is meant to find them, so they are no buttons.
    <span key={zone} className={ownCss.zone} data-zone={zone} aria-hidden onClick={() => tap(zone)} />
  ));
}
