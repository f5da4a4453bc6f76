// Everything that is overdue: tasks, which can be brought to today or finished all at once, and series.
import { observer } from 'mobx-react-lite';
import { type CSSProperties, useState } from 'react';
import { MARGIN_16 } from '#core/constants.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import type { RecurringTask } from '#core/schema/RecurringTask.ts';
import { Task } from '#core/schema/Task.ts';
import { useDatabase } from '#platform/objectdb/useDatabase.ts';
import { useIsFocusedNew } from '#platform/screen/navigation/useNavigation.ts';
import { BaseStore } from '#services/BaseStore.ts';
import { screenObserver } from '#services/screenObserver.tsx';
import { useStores, useUser } from '#services/useStores.ts';
import { useTodayUpdateContext } from '#services/useTodayUpdateContext.ts';
import { RecurringTaskList } from '#tasklist/rules/RecurringTaskList.tsx';
import { useAvailableRecurringTask } from '#tasks/observers/useRecurringTask.ts';
import { useExpiredTask } from '#tasks/observers/useExpiredTask.ts';
import { useTaskView } from '#tasks/observers/useTaskView.ts';
import { TaskQuery } from '#tasks/queries/TaskQuery.ts';
import { type TaskRef, toTaskRef } from '#tasks/TaskRef.ts';
import type { TaskResult } from '#tasks/TaskResult.ts';
import { TaskService } from '#tasks/TaskService.ts';
import { TaskStatus } from '#tasks/taskStatus.ts';
import { toastIfFailed } from '#tasks/TaskResult.ts';
import { PressableOpacity } from '#ui/controls/PressableOpacity.tsx';
import { ReadableWidth } from '#ui/controls/ReadableWidth.tsx';
import { CalendarPlusIcon, CheckIcon } from '#ui/icons/outlineIcons.ts';
import { RLTab, RLTabs } from '#ui/tabs/RLTabs.tsx';
import { SegmentTabBar } from '#ui/tabs/SegmentTabBar.tsx';
import css from './ExpiredTasksPage.module.css';
import { NormalExpiredTaskList } from './NormalExpiredTaskList.tsx';

/** Layout pixels: the buttons at the lower edge with the room around them. */
const BAR_HEIGHT = 76;
const COLUMN: CSSProperties = { position: 'relative', height: '100%' };

export const ExpiredTasksPage = screenObserver(
  BaseStore,
  function ExpiredTasksPage({ pageStore: { realm } }) {
    const { refreshCnt } = useTodayUpdateContext();
    const isFocused = useIsFocusedNew();
    const insetBottom = useSafeAreaStore(({ bottom }) => bottom);
    const [shownTab, setShownTab] = useState(0);
    const tasks = useExpiredTask(activeObjects(realm, Task), refreshCnt, isFocused);
    const rules = useOverdueRules(isFocused);
    const hasBar = tasks.length > 0 && (shownTab === 0 || rules.length === 0);
    return (
      <ReadableWidth style={COLUMN}>
        <RLTabs renderTabBar={SegmentTabBar} onChangeTab={({ i }) => setShownTab(i)}>
          <RLTab key="tasks" title={`常规任务(${tasks.length})`}>
            <NormalExpiredTaskList tasks={tasks} bottomInset={insetBottom + BAR_HEIGHT} />
          </RLTab>
          {rules.length > 0 && (
            <RLTab key="rules" title={`周期任务(${rules.length})`}>
              <RecurringTaskList
                recurringTasks={rules}
                showUpcoming={false}
                bottomInset={insetBottom + MARGIN_16}
              />
            </RLTab>
          )}
        </RLTabs>
        {hasBar && <ActionBar tasks={tasks} />}
      </ReadableWidth>
    );
  },
  { navProps: { title: '过期任务' }, showSafeBottom: false },
);

function useOverdueRules(isFocused: boolean): readonly RecurringTask[] {
  const tasks = activeObjects(useDatabase(), Task);
  const rules = useAvailableRecurringTask();
  return useTaskView((memory) => {
    const overdue = TaskQuery.recurringWithOverdue(rules, tasks);
    return memory.get(overdue, () => overdue);
  }, isFocused);
}

const ActionBar = observer(function ActionBar({ tasks }: { tasks: readonly Task[] }) {
  const { dialogStore } = useStores();
  const database = useDatabase();
  const user = useUser();
  const insetBottom = useSafeAreaStore(({ bottom }) => bottom);

  const ask = (detail: string, change: (refs: readonly TaskRef[]) => TaskResult<unknown>) =>
    dialogStore.show({
      title: '提示',
      detail,
      cancelText: '取消',
      onPressCancel: () => {},
      sureText: '确定',
      onPressSure() {
        // While the question was open, another device may have finished or moved some.
        const overdue = new Set(
          Array.from(TaskQuery.expired(activeObjects(database, Task), user), ({ _id }) => _id),
        );
        toastIfFailed(change(tasks.filter(({ _id }) => overdue.has(_id)).map(toTaskRef)));
      },
    });

  return (
    <footer className={css.bar} style={{ height: BAR_HEIGHT + insetBottom }}>
      <PressableOpacity
        className={css.postpone}
        onPress={() => ask('确定要全部顺延到今天吗？', TaskService.postpone)}
      >
        <CalendarPlusIcon size={20} color="currentColor" />
        全部顺延
      </PressableOpacity>
      <PressableOpacity
        className={css.finish}
        onPress={() =>
          ask('确定要全部标记为已完成吗？', (refs) => TaskService.setStatusMany(refs, TaskStatus.Finished))
        }
      >
        <CheckIcon size={20} color="currentColor" />
        全部完成
      </PressableOpacity>
    </footer>
  );
});
