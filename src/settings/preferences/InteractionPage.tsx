// When the app answers with a vibration or a sound.
import { observer } from 'mobx-react-lite';
import { savePreference } from '#core/records/preferenceDocs.ts';
import { usePref } from '#core/screen/useQuery.ts';
import { SettingGroup } from '#ui/settings/SettingGroup.tsx';
import css from '#ui/settings/settingsPage.module.css';
import { SettingTips } from '#ui/settings/SettingTips.tsx';
import { BaseStore } from '#services/BaseStore.ts';
import { screenObserver } from '#services/screenObserver.tsx';
import { SwitchCell } from '#ui/controls/SwitchCell.tsx';

/**
 * The page supplies the headings and groups, while the switches come from the two components
 * below. That lets `MoreSetting` put the same switches together in a single group.
 */
export const InteractionPage = screenObserver(
  BaseStore,
  () => (
    <div className={`scroller ${css.page}`}>
      <SettingTips tips="导航反馈" />
      <SettingGroup>
        <TabFeedbackSwitch />
      </SettingGroup>
      <SettingTips tips="任务反馈" />
      <SettingGroup>
        <TaskFeedbackSwitches />
      </SettingGroup>
    </div>
  ),
  { navProps: { title: '声音与震动' }, showSafeBottom: true },
);

/**
 * Off until the user turns it on: `?? false` covers both a missing record and a field never set.
 * The switches for tasks have the opposite default.
 */
export const TabFeedbackSwitch = observer(function TabFeedbackSwitch() {
  return (
    <SwitchCell
      title="底部导航点击震动"
      value={usePref()?.tabfeedback ?? false}
      onValueChange={(value) => savePreference({ tabfeedback: value })}
    />
  );
});

/** Both are on until the user turns them off. */
export const TaskFeedbackSwitches = observer(function TaskFeedbackSwitches() {
  // The record stores what is disabled, so both directions are negated. A missing field gives
  // `!undefined`, which is on. Turning a switch off passes `false`, saves `true`, and the next
  // draw shows `!true`, which is off. Dropping one negation would make the switch jump back.
  const preference = usePref();
  // A fragment, because the group around the switches belongs to the page that uses them.
  return (
    <>
      <SwitchCell
        title="任务状态变化震动"
        value={!preference?.disableTaskStatusChangeFeedback}
        onValueChange={(value) => savePreference({ disableTaskStatusChangeFeedback: !value })}
      />
      <SwitchCell
        title="任务完成声音反馈"
        value={!preference?.disableCompleteSound}
        onValueChange={(value) => savePreference({ disableCompleteSound: !value })}
      />
    </>
  );
});
