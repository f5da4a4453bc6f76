// Settings of several kinds on one page. So far only the developers' page leads here.
import { observer } from 'mobx-react-lite';
import { GenericSettingCell } from '#ui/settings/GenericSettingCell.tsx';
import { BANNER_ANNIVERSARY, BANNER_TAMSEL, useBanner } from '#settings/homeBanners.ts';
import { SettingGroup } from '#ui/settings/SettingGroup.tsx';
import css from '#ui/settings/settingsPage.module.css';
import { SettingTips } from '#ui/settings/SettingTips.tsx';
import { BaseStore } from '#services/BaseStore.ts';
import { rootNavigation } from '#services/RootRoutes.ts';
import { screenObserver } from '#services/screenObserver.tsx';
import { SwitchCell } from '#ui/controls/SwitchCell.tsx';
import { FirstPageCell } from './FeatureConfigPage.tsx';
import { TabFeedbackSwitch, TaskFeedbackSwitches } from './InteractionPage.tsx';

/**
 * Several rows are the very components of the other preference pages. They read and save the same
 * preference fields there and here, so this page keeps no copy that could drift from them. A
 * change to one of those components shows on both pages.
 */
export const MoreSetting = screenObserver(
  BaseStore,
  () => (
    <div className={`scroller ${css.page}`}>
      <SettingGroup style={{ marginTop: 16 }}>
        <GenericSettingCell
          title="标签管理"
          icon="icon_tag"
          showSeparator
          onPress={() => rootNavigation.navigate('TagManagerPage')}
        />
        <GenericSettingCell
          title="功能配置"
          icon="icon_setting"
          showSeparator
          onPress={() => rootNavigation.navigate('FeatureConfigPage')}
        />
        <FirstPageCell icon="icon_first_page" />
      </SettingGroup>
      <SettingTips tips="首页顶部展示模块" />
      <SettingGroup>
        <BannerSwitch title="本周周记" banner={BANNER_TAMSEL} />
        <BannerSwitch title="最近纪念日" banner={BANNER_ANNIVERSARY} />
      </SettingGroup>
      <SettingTips tips="隐私与安全" />
      <SettingGroup>
        <GenericSettingCell title="日记密码" onPress={() => rootNavigation.navigate('PasswordSettingPage')} />
      </SettingGroup>
      <SettingTips tips="交互反馈" />
      <SettingGroup>
        <TabFeedbackSwitch />
        <TaskFeedbackSwitches />
      </SettingGroup>
    </div>
  ),
  { navProps: { title: '更多设置' }, showSafeBottom: true },
);

interface BannerSwitchProps {
  title: string;
  /**
   * Taken from the parameter of `useBanner`, since `homeBanners.ts` doesn't export the type
   * itself. A banner added there is accepted here without a change.
   */
  banner: Parameters<typeof useBanner>[0];
}

/**
 * One component for each banner, so each has its own call of the hook. Both switches share a
 * single stored list: with `[BANNER_TAMSEL]` chosen, turning the anniversary on saves
 * `[BANNER_TAMSEL, BANNER_ANNIVERSARY]`, and turning the first off then saves
 * `[BANNER_ANNIVERSARY]`. The hook builds the new list from the one it read at the last draw.
 */
const BannerSwitch = observer(function BannerSwitch({ title, banner }: BannerSwitchProps) {
  const [isShown, setShown] = useBanner(banner);
  return <SwitchCell title={title} value={isShown} onValueChange={setShown} />;
});

/** Still without settings of its own. */
export const Setting = screenObserver(BaseStore, () => null, {
  navProps: { title: '设置' },
  showSafeBottom: true,
});
