// Creates repeating tasks of every kind, to compare them on devices in different time zones.
import { useState } from 'react';
import { AppLogger } from '#core/diagnostics/Logger.ts';
import { ActionChip, ActionChips } from '#devtools/page/TestSection.tsx';
import { showToastError, showToastSuccess } from '#ui/overlays/showToast.ts';
import { type Anchors, findAnchors } from './anchorDates.ts';
import css from './RecurringTaskTestPanel.module.css';
import { createRepeatGroup, customGroups, type RepeatGroup, standardGroups } from './repeatGroups.ts';

/** A panel left open past midnight keeps its days. */
export function RecurringTaskTestPanel() {
  const [days] = useState(() => findAnchors(new Date()));
  const createGroup = (group: RepeatGroup) => handleCreateGroup(group, days);
  return (
    <div className={css.panel}>
      <h3>周期任务时区测试</h3>
      <p>每个按钮创建该类型的全天 / 01:00 / 23:00 任务（含边界）</p>
      <Groups title="标准重复" groups={standardGroups} onPress={createGroup} />
      <Groups title="自定义重复" groups={customGroups} onPress={createGroup} />
    </div>
  );
}

interface GroupsProps {
  title: string;
  groups: readonly RepeatGroup[];
  onPress: (group: RepeatGroup) => void;
}

const Groups = ({ title, groups, onPress }: GroupsProps) => (
  <>
    <h4>{title}</h4>
    <ActionChips>
      {groups.map((group) => (
        <ActionChip key={group.label} label={group.label} onPress={() => onPress(group)} />
      ))}
    </ActionChips>
  </>
);

function handleCreateGroup(group: RepeatGroup, days: Anchors): void {
  try {
    showToastSuccess({ text1: `已创建 ${createRepeatGroup(group, days)} 个【${group.label}】任务` });
  } catch (error) {
    AppLogger.error('创建周期任务失败:', error);
    showToastError({ text1: `创建【${group.label}】失败` });
  }
}
