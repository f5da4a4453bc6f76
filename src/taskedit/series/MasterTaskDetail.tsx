// A series on a page of its own. What is changed here is changed for all its days.
import { observer } from 'mobx-react-lite';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { Task } from '#core/schema/Task.ts';
import type { ScreenProps } from '#platform/screen/navigation/ScreenTable.ts';
import { useIsFocusedNew } from '#platform/screen/navigation/useNavigation.ts';
import { BaseStore } from '#services/BaseStore.ts';
import type { DetailPanelRoutes } from '#services/openDetail.ts';
import { screenObserver } from '#services/screenObserver.tsx';
import { useStores } from '#services/useStores.ts';
import { CellGroup } from '#taskedit/detail/Cell.tsx';
import { DetailForm } from '#taskedit/detail/DetailForm.tsx';
import { NavBarTask } from '#taskedit/detail/NavBarTask.tsx';
import {
  DetailField,
  LevelField,
  SubTasksField,
  TagField,
  TitleField,
  useShownTask,
} from '#taskedit/detail/TaskFields.tsx';
import { TaskNotFoundView } from '#taskedit/detail/TaskNotFoundView.tsx';
import { type TaskNavigation, useRuleOf, useTaskWithLoading } from '#taskedit/detail/useTaskWithLoading.ts';
import { DeleteScope } from '#tasks/service/deleteTask.ts';
import { RecurringService } from '#tasks/recurring/RecurringService.ts';
import { toTaskRef } from '#tasks/TaskRef.ts';
import { TaskErrorCode } from '#tasks/TaskResult.ts';
import { TaskService } from '#tasks/TaskService.ts';
import { PopMenuCard, PopMenuItem } from '#ui/menus/PopMenuCard.tsx';
import { BarMenuButton } from '#ui/menus/SmartPopButton.tsx';
import { showToastError } from '#ui/overlays/showToast.ts';
import { RLTab, RLTabs } from '#ui/tabs/RLTabs.tsx';
import { SegmentTabBar } from '#ui/tabs/SegmentTabBar.tsx';
import css from './MasterTaskDetail.module.css';
import { RecurringCalendarPreview } from './RecurringCalendarPreview.tsx';
import { SeriesScheduleFields } from './SeriesScheduleFields.tsx';

export const MasterTaskDetail = screenObserver<BaseStore, ScreenProps<DetailPanelRoutes, 'MasterTaskDetail'>>(
  BaseStore,
  function MasterTaskDetail({ navigation, route }) {
    const { taskid } = route.params;
    const master = useTaskWithLoading({ taskid, navigation });
    return master ? (
      <MasterTaskDetailContent master={master} navigation={navigation} />
    ) : (
      <TaskNotFoundView navigation={navigation} />
    );
  },
  { showSafeBottom: false },
);

interface MasterTaskDetailContentProps {
  master: Task;
  navigation: TaskNavigation;
}

const CALENDAR = 1;

const MasterTaskDetailContent = observer(function MasterTaskDetailContent({
  master,
  navigation,
}: MasterTaskDetailContentProps) {
  const rule = useRuleOf(master);
  const findTask = useShownTask(master);
  const field = { task: master, findTask };
  const isFocused = useIsFocusedNew();
  const [restingTab, setRestingTab] = useState(0);
  useCleanUp(master);
  return (
    <>
      <NavBarTask
        {...field}
        renderRightView={() => <DeleteMenu findTask={findTask} onDeleted={navigation.goBack} />}
      />
      <RLTabs renderTabBar={SegmentTabBar} onRest={setRestingTab}>
        <RLTab key="rule" title="周期规则">
          <div className={css.page}>
            <p className={css.warning}>当前是源任务，修改行为会影响整个周期；新的重复从今天起生效</p>
            <DetailForm>
              <TitleField {...field} />
              <CellGroup>
                <LevelField {...field} />
                <TagField {...field} />
              </CellGroup>
              <SeriesScheduleFields {...field} rule={rule} />
              <SubTasksField {...field} />
              <DetailField {...field} />
            </DetailForm>
          </div>
        </RLTab>
        <RLTab key="calendar" title="日历预览">
          {rule && master.time ? (
            <RecurringCalendarPreview
              key={rule._id}
              rule={rule}
              isVisible={restingTab === CALENDAR && isFocused}
              navigation={navigation}
            />
          ) : (
            <p className={css.nothing}>无周期任务信息</p>
          )}
        </RLTab>
      </RLTabs>
    </>
  );
});

/** A master that has lost its repeat on another device goes with its rule; its days stay. */
function useCleanUp(master: Task): void {
  const isOpen = useRef(false);
  const cleanUp = useEffectEvent(() => {
    if (master.repeat === 0 && master.recurringTaskId)
      RecurringService.deleteRuleKeepTasks(master.recurringTaskId);
  });
  useEffect(() => {
    isOpen.current = true;
    return () => {
      isOpen.current = false;
      // In development, React ends every effect once as soon as the page is open.
      queueMicrotask(() => {
        if (!isOpen.current) cleanUp();
      });
    };
  }, []);
}

interface DeleteMenuProps {
  findTask: () => Task;
  onDeleted: () => void;
}

function DeleteMenu({ findTask, onDeleted }: DeleteMenuProps) {
  const { dialogStore } = useStores();
  const remove = () => {
    const result = TaskService.delete(toTaskRef(findTask()), DeleteScope.All);
    if (result.ok || result.code === TaskErrorCode.NOT_FOUND) onDeleted();
    else showToastError({ text1: '删除失败', text2: result.message });
  };
  const ask = () =>
    dialogStore.show({
      title: '提示',
      detail: '确定要删除当前周期中所有任务吗？',
      cancelText: '取消',
      onPressCancel: () => {},
      sureText: '确定',
      onPressSure: remove,
    });
  return (
    <BarMenuButton
      renderPopView={() => (
        <PopMenuCard>
          <PopMenuItem title="删除" onPress={ask} />
        </PopMenuCard>
      )}
    />
  );
}
