// The preferences of the task views. A changed record, also from another device, shows at once.
import { observer } from 'mobx-react-lite';
import { savePreference } from '#core/records/preferenceDocs.ts';
import { usePref } from '#core/screen/useQuery.ts';
import { WEEK_START_OPTIONS, weekStartStore } from '#core/dates/weekStartStore.ts';
import type { ScreenProps } from '#platform/screen/navigation/ScreenTable.ts';
import { featureConfigStore } from '#settings/featureConfigStore.ts';
import { FIRST_PAGE_MAP, type FirstPage } from '#settings/FIRST_PAGE_MAP.ts';
import { GenericSettingCell } from '#ui/settings/GenericSettingCell.tsx';
import { SettingGroup } from '#ui/settings/SettingGroup.tsx';
import css from '#ui/settings/settingsPage.module.css';
import { SettingTips } from '#ui/settings/SettingTips.tsx';
import { BaseStore } from '#services/BaseStore.ts';
import { rootNavigation, type RootRoutes } from '#services/RootRoutes.ts';
import { screenObserver } from '#services/screenObserver.tsx';
import { useStores } from '#services/useStores.ts';
import { SwitchCell } from '#ui/controls/SwitchCell.tsx';
import type { GlyphName } from '#ui/icons/glyphs.ts';
import { OptionsSheet } from './OptionsSheet.tsx';
import { showFirstPageSheet } from './SetFirstPageModal.tsx';
import { TaskCreatedOrderCell } from './TaskCreatedOrderCell.tsx';

/**
 * The page can be opened without parameters, as `MoreSetting` does, hence `route.params?.`. A
 * caller that passes `highlight: 'taskCreatedOrder'` gets the order cell highlighted; other values
 * change nothing.
 */
export const FeatureConfigPage = screenObserver(
  BaseStore,
  ({ route }: ScreenProps<RootRoutes, 'FeatureConfigPage'>) => (
    <div className={`scroller ${css.page}`}>
      <SettingTips tips="标签" />
      <SettingGroup>
        <GenericSettingCell title="标签管理" onPress={() => rootNavigation.navigate('TagManagerPage')} />
      </SettingGroup>
      <SettingTips tips="启动设置" />
      <SettingGroup>
        <FirstPageCell />
      </SettingGroup>
      <SettingTips tips="日历设置" />
      <SettingGroup>
        <WeekStartCell />
      </SettingGroup>
      <SettingTips tips="排序设置" />
      <TaskCreatedOrderCell highlighted={route.params?.highlight === 'taskCreatedOrder'} />
      <SettingTips tips="功能开关" />
      <FeatureSwitches />
    </div>
  ),
  { navProps: { title: '偏好设置' }, showSafeBottom: true },
);

/**
 * Also used by `MoreSetting`, which gives it an icon to match the rows around it. On this page it
 * has none.
 */
export const FirstPageCell = observer(function FirstPageCell({ icon }: { icon?: GlyphName }) {
  const { bottomModalStore } = useStores();
  // Without a record, or with no page chosen in it, the cell shows the entry for `Home`. The cast
  // checks nothing, so what is stored has to be a key of `FIRST_PAGE_MAP`.
  const firstPage = (usePref()?.firstPage ?? 'Home') as FirstPage;
  // The press just opens the sheet, and nothing is handed back to the cell. The new label arrives
  // through the preference record.
  return (
    <GenericSettingCell
      title="启动显示页面"
      icon={icon}
      detail={FIRST_PAGE_MAP[firstPage]}
      onPress={() => showFirstPageSheet(bottomModalStore)}
    />
  );
});

/**
 * Unlike the first page, the day is read from and set on `weekStartStore`, not through `usePref`
 * here. As an observer the cell changes its label when the store does.
 */
const WeekStartCell = observer(function WeekStartCell() {
  const { bottomModalStore } = useStores();
  const choose = () =>
    bottomModalStore.show({
      contentHeight: [260],
      modalProps: { label: '一周第一天' },
      // The selected day is passed as a function, so the sheet can ask for the current one
      // whenever it needs it. A plain value would stay as it was when this content was made.
      renderContent: () => (
        <OptionsSheet
          title="一周第一天"
          options={WEEK_START_OPTIONS}
          getSelected={() => weekStartStore.weekStartDay}
          onSelect={(day) => {
            // The choice is stored first and then the sheet is closed; there is no separate button
            // to confirm. Nothing waits for `hide` to finish.
            weekStartStore.setWeekStartDay(day);
            void bottomModalStore.hide();
          }}
        />
      ),
    });
  return <GenericSettingCell title="一周第一天" detail={weekStartStore.weekStartLabel} onPress={choose} />;
});

/** They show what the record says: one that could not be saved stays as it was, and the user is told. */
const FeatureSwitches = observer(function FeatureSwitches() {
  // Taken from the store while drawing, so that the observer follows all three. The switches don't
  // write to this store: a press goes to `savePreference`, and the `value` of a switch moves once
  // the store has the new one. Setting the store here as well would show a choice that may not
  // have been kept.
  const { showEisenhowerInDrawer, showAnniversaryInDrawer, showDiaryCardInTaskList } = featureConfigStore;
  // Each switch saves just its own field and leaves the other two out of the call.
  return (
    <SettingGroup>
      <SwitchCell
        title="四象限"
        subtitle="在侧栏显示四象限入口"
        value={showEisenhowerInDrawer}
        onValueChange={(value) => savePreference({ showEisenhowerInDrawer: value })}
      />
      <SwitchCell
        title="纪念日"
        subtitle="在侧栏显示纪念日入口"
        value={showAnniversaryInDrawer}
        onValueChange={(value) => savePreference({ showAnniversaryInDrawer: value })}
      />
      <SwitchCell
        title="任务列表显示日记"
        subtitle="在任务列表顶部显示日记卡片"
        value={showDiaryCardInTaskList}
        onValueChange={(value) => savePreference({ showDiaryCardInTaskList: value })}
      />
    </SettingGroup>
  );
});
