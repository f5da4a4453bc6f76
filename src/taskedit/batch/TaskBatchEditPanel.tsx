// What can be done with all ticked tasks at once. Each change is asked about first, and ends the page.
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { VKFloatingViewPosition } from '#core/constants.ts';
import { AppLogger } from '#core/diagnostics/Logger.ts';
import { queryTaskDoc } from '#core/records/taskDocs.ts';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { moveTargetOf } from '#lists/useCategoryFromTask.ts';
import { TabBarMaterial } from '#services/TabBarMaterial.tsx';
import { useStores } from '#services/useStores.ts';
import { levelStore } from '#taskedit/levels/levelStore.ts';
import { uiStore } from '#tasklist/uiStore.ts';
import { isOpenList } from '#tasks/recurring/listMoves.ts';
import { runWrite } from '#tasks/runWrite.ts';
import type { StoredTaskRef } from '#tasks/TaskRef.ts';
import { type TaskResult, toastIfFailed } from '#tasks/TaskResult.ts';
import { TaskService } from '#tasks/TaskService.ts';
import { TaskStatus } from '#tasks/taskStatus.ts';
import { PressableOpacity } from '#ui/controls/PressableOpacity.tsx';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { PopMenuCard, PopMenuItem } from '#ui/menus/PopMenuCard.tsx';
import { PopButton } from '#ui/menus/SmartPopButton.tsx';
import css from './TaskBatchEditPanel.module.css';
import type { TaskSelection } from './TaskSelection.ts';

interface TaskBatchEditPanelProps {
  selection: TaskSelection;
  onDone: () => void;
}

type Change = (refs: readonly StoredTaskRef[]) => readonly TaskResult<unknown>[];

/** Milliseconds in which the user sees what has changed. */
const LAST_LOOK = 600;

export const TaskBatchEditPanel = observer(function TaskBatchEditPanel({
  selection,
  onDone,
}: TaskBatchEditPanelProps) {
  const { dialogStore, categoryListStore } = useStores();
  const insetBottom = useSafeAreaStore(({ bottom }) => bottom);

  const apply = (change: Change) => {
    const refs = Array.from(selection.ids, (id) => ({ id }));
    try {
      const failure = runWrite(() => change(refs)).find(({ ok }) => !ok);
      if (failure) toastIfFailed(failure);
    } catch (error) {
      AppLogger.error('所选任务修改失败', error);
      dialogStore.show({
        title: '错误',
        detail: '操作执行失败，请重试',
        sureText: '确定',
        onPressSure: () => {},
      });
      return;
    }
    setTimeout(() => {
      selection.clear();
      onDone();
    }, LAST_LOOK);
  };
  const ask = (detail: string, change: Change) =>
    dialogStore.show({
      title: '提示',
      detail,
      cancelText: '取消',
      onPressCancel: () => {},
      sureText: '确定',
      onPressSure: () => apply(change),
    });
  const askEach = (detail: string, change: (ref: StoredTaskRef) => TaskResult<unknown>) =>
    ask(detail, (refs) => refs.map((ref) => change(ref)));

  const move = () => {
    const [first] = selection.ids;
    const mainCategoryId = (first && queryTaskDoc(first)?.categoryId) || '';
    categoryListStore.show({
      mainCategoryId,
      onlyMainCategory: isOpenList(mainCategoryId),
      onPressItem: (item) =>
        void categoryListStore
          .hide()
          .then(() =>
            askEach('确定要移动选中的任务吗？', (ref) => TaskService.move(ref, moveTargetOf(item))),
          ),
    });
  };
  const setTag = () =>
    uiStore.tagModal.show({
      enableDefaultNone: false,
      onPressTag: (tag) =>
        askEach('确定要设置选中的任务的标签吗？', (ref) =>
          TaskService.update(ref, { tagId: tag?._id ?? null }),
        ),
    });
  const setLevel = () =>
    levelStore.show({
      onPressItem: (level) =>
        askEach('确定要设置选中的任务的紧急度吗？', (ref) => TaskService.update(ref, { level })),
    });
  const setStatus = (detail: string, status: TaskStatus) =>
    ask(detail, (refs) => [TaskService.setStatusMany(refs, status)]);

  const { isComplete } = selection;
  const count = selection.ids.size;
  const isDisabled = count === 0;
  return (
    <TabBarMaterial className={css.pill} style={{ marginBottom: insetBottom }} role="toolbar">
      <PressableOpacity
        className={css.all}
        role="checkbox"
        aria-checked={isComplete}
        onPress={() => selection.toggleAll()}
      >
        <Box isTicked={isComplete} />
        {`${isComplete ? '取消全选' : '全选'}(${count})`}
      </PressableOpacity>
      <PressableOpacity
        disabled={isDisabled}
        onPress={() => askEach('确定要删除选中的任务吗？', (ref) => TaskService.delete(ref))}
      >
        删除
      </PressableOpacity>
      <PressableOpacity disabled={isDisabled} onPress={move}>
        移动
      </PressableOpacity>
      <PressableOpacity disabled={isDisabled} onPress={setTag}>
        标签
      </PressableOpacity>
      <PopButton
        aria-label="更多"
        disabled={isDisabled}
        position={VKFloatingViewPosition.TOP_RIGHT}
        renderPopView={() => (
          <PopMenuCard>
            <PopMenuItem
              icon={<Box isTicked />}
              title="任务完成"
              onPress={() => setStatus('确定要完成选中的任务吗？', TaskStatus.Finished)}
            />
            <PopMenuItem
              icon={<Box />}
              title="取消完成"
              onPress={() => setStatus('确定要取消完成选中的任务吗？', TaskStatus.Normal)}
            />
            <PopMenuItem icon={<IconFont name="icon_level" size={18} />} title="优先级" onPress={setLevel} />
          </PopMenuCard>
        )}
      >
        <IconFont name="icon_more" size={28} />
      </PopButton>
    </TabBarMaterial>
  );
});

const Box = ({ isTicked = false }: { isTicked?: boolean }): ReactNode => (
  <span className={css.box} data-ticked={isTicked}>
    {isTicked && <IconFont name="icon_select" size={12} />}
  </span>
);
