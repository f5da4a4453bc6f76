// A task on a page of its own, with everything about it.
import { observer } from 'mobx-react-lite';
import { useEffect } from 'react';
import { repeatStrFromRepeatInfo } from '#core/dates/repeat/repeatStrFromRepeatInfo.ts';
import { getRepeatInfo } from '#core/dates/repeat/repeatInfo.ts';
import type { RecurringTask } from '#core/schema/RecurringTask.ts';
import type { Task } from '#core/schema/Task.ts';
import type { ScreenProps } from '#platform/screen/navigation/ScreenTable.ts';
import { BaseStore } from '#services/BaseStore.ts';
import type { DetailPanelRoutes } from '#services/openDetail.ts';
import { rootNavigation } from '#services/RootRoutes.ts';
import { screenObserver } from '#services/screenObserver.tsx';
import { useStores, useUser } from '#services/useStores.ts';
import { UploadType } from '#sync/storage/UploadType.ts';
import { syncHandler } from '#sync/syncHandler.ts';
import { confirmDeleteTask } from '#tasklist/confirmDeleteTask.ts';
import { isOpenList } from '#tasks/recurring/listMoves.ts';
import { toTaskRef } from '#tasks/TaskRef.ts';
import { toastIfFailed } from '#tasks/TaskResult.ts';
import { TaskService } from '#tasks/TaskService.ts';
import { TaskStatus } from '#tasks/taskStatus.ts';
import { PressableOpacity } from '#ui/controls/PressableOpacity.tsx';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { uploadStore } from '#ui/media/uploads/UploadStore.ts';
import { CellGroup } from './Cell.tsx';
import { DetailForm } from './DetailForm.tsx';
import { NavBarTask } from './NavBarTask.tsx';
import { ReminderField, RepeatField, TimeField } from './ScheduleFields.tsx';
import css from './TaskDetail.module.css';
import {
  DetailField,
  LevelField,
  PicturesField,
  SubTasksField,
  TagField,
  type TaskFieldProps,
  TitleField,
  useShownTask,
} from './TaskFields.tsx';
import { TaskMoreActionModal } from './TaskMoreActionModal.tsx';
import { TaskNotFoundView } from './TaskNotFoundView.tsx';
import { followTask, type TaskNavigation, useRuleOf, useTaskWithLoading } from './useTaskWithLoading.ts';

export const TaskDetail = screenObserver<BaseStore, ScreenProps<DetailPanelRoutes, 'TaskDetail'>>(
  BaseStore,
  function TaskDetail({ navigation, route }) {
    const { taskid } = route.params;
    const user = useUser();
    const task = useTaskWithLoading({ taskid, navigation });
    return task ? (
      <TaskDetailContent
        task={task}
        navigation={navigation}
        onReplaced={(next) => {
          uploadStore.handOver({ userId: user._id, type: UploadType.task, oid: taskid }, next._id);
          followTask(taskid, next);
        }}
      />
    ) : (
      <TaskNotFoundView navigation={navigation} />
    );
  },
  { showSafeBottom: false },
);

interface TaskDetailContentProps {
  task: Task;
  navigation: TaskNavigation;
  /** Another task stands for this one now: it was deleted while something was being written. */
  onReplaced: (task: Task) => void;
}

const TaskDetailContent = observer(function TaskDetailContent({
  task,
  navigation,
  onReplaced,
}: TaskDetailContentProps) {
  const rule = useRuleOf(task);
  const findTask = useShownTask(task);
  // Another member may have written on it since the last sync.
  useEffect(() => {
    if (isOpenList(task.categoryId)) syncHandler.askForNews();
  }, [task.categoryId]);
  const field = { task, findTask, onReplaced };
  return (
    <>
      <NavBarTask {...field} renderRightView={() => <MoreButton {...field} navigation={navigation} />} />
      <DetailForm>
        {rule && <RepeatBanner rule={rule} navigation={navigation} />}
        <TitleField {...field} />
        <CellGroup>
          <LevelField {...field} />
          <TagField {...field} />
        </CellGroup>
        <CellGroup>
          <TimeField {...field} />
          <ReminderField {...field} />
          {!task.recurringTaskId && <RepeatField {...field} />}
        </CellGroup>
        <SubTasksField {...field} />
        <PicturesField task={task} />
        <DetailField {...field} />
      </DetailForm>
    </>
  );
});

interface RepeatBannerProps {
  rule: RecurringTask;
  navigation: TaskNavigation;
}

const RepeatBanner = observer(function RepeatBanner({ rule, navigation }: RepeatBannerProps) {
  const openRule = () => rule.task && navigation.navigate('MasterTaskDetail', { taskid: rule.task._id });
  return (
    <PressableOpacity className={css.banner} onPress={openRule}>
      <IconFont name="icon_repeat" size={18} color="var(--main)" />
      <span className={css.rule}>{repeatStrFromRepeatInfo(getRepeatInfo(rule))}</span>
      <span className={css.link}>
        查看规则
        <IconFont name="icon_right" size={14} color="var(--main)" />
      </span>
    </PressableOpacity>
  );
});

function MoreButton({ findTask, navigation }: TaskFieldProps & { navigation: TaskNavigation }) {
  const { bottomModalStore, bottomSheetStore } = useStores();
  const open = () =>
    bottomModalStore.show({
      contentHeight: ['auto'],
      modalProps: { label: '更多' },
      renderContent: () => (
        <TaskMoreActionModal
          onDelete={() => {
            void bottomModalStore.hide();
            confirmDeleteTask(bottomSheetStore, findTask(), navigation.goBack);
          }}
          onGiveUp={() => {
            void bottomModalStore.hide();
            toastIfFailed(TaskService.setStatus(toTaskRef(findTask()), TaskStatus.Abandoned));
          }}
          onShare={() => {
            void bottomModalStore.hide();
            rootNavigation.navigate('ShareTaskDetail', { taskid: findTask()._id });
          }}
        />
      ),
    });
  return (
    <button
      type="button"
      className="icon-button flush"
      data-testid="task-detail-more"
      aria-label="更多"
      onClick={open}
    >
      <IconFont name="icon_more" size={28} />
    </button>
  );
}
