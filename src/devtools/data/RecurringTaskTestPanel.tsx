// Creates repeating tasks of every kind, to compare them on devices in different time zones.
import { ActionChip, ActionChips } from '#devtools/page/TestSection.tsx';
import { showToastError, showToastSuccess } from '#ui/overlays/showToast.ts';
import css from './RecurringTaskTestPanel.module.css';
import { createRepeatGroup, customGroups, type RepeatGroup, standardGroups } from './repeatGroups.ts';

export const RecurringTaskTestPanel = () => (
  <div className={css.panel}>
    <h3>周期任务时区测试</h3>
    <p>每个按钮创建该类型的全天 / 01:00 / 23:00 任务（含边界）</p>
    <Groups title="标准重复" groups={standardGroups} />
    <Groups title="自定义重复" groups={customGroups} />
  </div>
);

const Groups = ({ title, groups }: { title: string; groups: readonly RepeatGroup[] }) => (
  <>
    <h4>{title}</h4>
    <ActionChips>
      {groups.map((group) => (
        <ActionChip key={group.label} label={group.label} onPress={() => handleCreateGroup(group)} />
      ))}
    </ActionChips>
  </>
);

function handleCreateGroup(group: RepeatGroup): void {
  try {
    showToastSuccess({ text1: `已创建 ${createRepeatGroup(group)} 个【${group.label}】任务` });
  } catch (error) {
    console.error('创建周期任务失败:', error);
    showToastError({ text1: `创建【${group.label}】失败` });
  }
}
