// The fields that a single task and the master of a series have in common. What is chosen or typed goes to the task that the
// page shows by then: a new repeat puts another one in its place.
import { observer } from 'mobx-react-lite';
import { useCallback, useLayoutEffect, useRef } from 'react';
import { getChecksFromTask } from '#core/records/taskDocs.ts';
import type { SubTask } from '#core/schema/SubTask.ts';
import type { Task } from '#core/schema/Task.ts';
import { UploadType } from '#sync/storage/UploadType.ts';
import { getTaskUploadLimitCnt } from '#sync/storage/uploadUsage.ts';
import { viewport } from '#platform/screen/window/viewport.ts';
import { LevelComp } from '#taskedit/levels/LevelComp.tsx';
import { levelStore } from '#taskedit/levels/levelStore.ts';
import { TagChip } from '#tasklist/cell/TaskMarks.tsx';
import { TaskTitleInput } from '#tasklist/cell/TaskTitleInput.tsx';
import { changeTag } from '#tasklist/taskActions.ts';
import { type TaskRef, toTaskRef } from '#tasks/TaskRef.ts';
import { TaskErrorCode, type TaskResult, toastIfFailed } from '#tasks/TaskResult.ts';
import { TaskService } from '#tasks/TaskService.ts';
import { isMaster } from '#tasks/taskStatus.ts';
import { NoteEditor } from '#ui/editor/NoteEditor.tsx';
import { useTextDraft } from '#ui/editor/useTextDraft.ts';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { UploadComponent } from '#ui/media/UploadComponent.tsx';
import { showToastError, showToastInfo } from '#ui/overlays/showToast.ts';
import { Cell, CellGroup } from './Cell.tsx';
import { TaskCheckView } from './TaskCheckView.tsx';
import css from './TaskFields.module.css';

export interface TaskFieldProps {
  task: Task;
  /** The task that the page shows at the moment of the call. */
  findTask: () => Task;
  /** Another task stands for this one now. */
  onReplaced?: (task: Task) => void;
}

export function useShownTask(task: Task): () => Task {
  const shown = useRef(task);
  useLayoutEffect(() => {
    shown.current = task;
  });
  return useCallback(() => shown.current, []);
}

/** False leaves the words in their field: the user is told why they can't be stored. */
function writeWords(
  { findTask, onReplaced }: TaskFieldProps,
  write: (ref: TaskRef) => TaskResult<Task>,
): boolean {
  const task = findTask();
  const result = write({ id: task._id });
  const isGone = !result.ok && result.code === TaskErrorCode.NOT_FOUND;
  const replacement = isGone && TaskService.replaceDeleted(task);
  if (!replacement || !replacement.ok) return toastIfFailed(result);
  showToastInfo({ text1: '该任务已在其他设备上删除', text2: '你写的内容已存为新任务' });
  onReplaced?.(replacement.data);
  return toastIfFailed(write({ id: replacement.data._id }));
}

export const TitleField = observer(function TitleField(field: TaskFieldProps) {
  const { task, findTask } = field;
  const rename = (text: string) => {
    const title = text.trim();
    if (title === '') showToastError({ text1: '任务标题不能为空' });
    else writeWords(field, (ref) => TaskService.update(ref, { title }));
  };
  return (
    <CellGroup>
      <TaskTitleInput
        task={task}
        title={task.title}
        onChangeStatus={() => toastIfFailed(TaskService.toggleStatus(toTaskRef(findTask())))}
        onEditText={rename}
        style={{ padding: '14px 12px' }}
      />
    </CellGroup>
  );
});

export const LevelField = observer(function LevelField({ task, findTask }: TaskFieldProps) {
  const pick = () => {
    viewport.dismissKeyboard();
    levelStore.show({
      level: task.level,
      onPressItem: (level) => toastIfFailed(TaskService.update(toTaskRef(findTask()), { level })),
    });
  };
  return <Cell image="icon_level" title="优先级" value={<LevelComp level={task.level} />} onPress={pick} />;
});

export const TagField = observer(function TagField({ task, findTask }: TaskFieldProps) {
  const pick = () => {
    viewport.dismissKeyboard();
    changeTag(task, findTask);
  };
  return (
    <Cell
      image="icon_tag"
      title="标签"
      value={<TagChip task={task} otherwise="无标签" />}
      isUnset
      onPress={pick}
    />
  );
});

export const SubTasksField = observer(function SubTasksField(field: TaskFieldProps) {
  const { task, findTask } = field;
  const findRef = () => toTaskRef(findTask());
  return (
    <TaskCheckView
      checks={getChecksFromTask<SubTask>(task)}
      onCreateChecked={(title) => writeWords(field, (ref) => TaskService.addSubTask(ref, title))}
      onChangeCheckedText={({ subId }, title) =>
        writeWords(field, (ref) => {
          const result = TaskService.updateSubTask(ref, subId, title);
          // Only the sub-task may be gone.
          return result.ok ? result : TaskService.addSubTask(ref, title);
        })
      }
      onChangeCheckedStatus={
        isMaster(task)
          ? undefined
          : ({ subId }) => toastIfFailed(TaskService.setSubTaskStatus(findRef(), subId))
      }
      onPressDelete={({ subId }) => toastIfFailed(TaskService.removeSubTask(findRef(), subId))}
    />
  );
});

export const PicturesField = observer(function PicturesField({ task }: Pick<TaskFieldProps, 'task'>) {
  return (
    <CellGroup>
      <h2 className={css.heading}>
        <IconFont name="icon_photo" size={18} color="var(--sub-title)" />
        图片
      </h2>
      <div className={css.pictures}>
        <UploadComponent
          key={task._id}
          type={UploadType.task}
          oid={task._id}
          datas={task.attachment}
          limitCnt={getTaskUploadLimitCnt()}
        />
      </div>
    </CellGroup>
  );
});

const LONGEST_DETAIL = 2000;
/** Milliseconds: no accident costs more than the last words. */
const SAVE_DETAIL_AFTER = 1500;

export const DetailField = observer(function DetailField(field: TaskFieldProps) {
  const { task, findTask } = field;
  const stored = task.detail ?? '';
  const { text, change, leave } = useTextDraft({
    stored,
    saveAfter: SAVE_DETAIL_AFTER,
    save(typed) {
      const detail = typed.trim();
      const isKnown = detail === (findTask().detail ?? '');
      return isKnown || writeWords(field, (ref) => TaskService.update(ref, { detail }));
    },
  });
  return (
    <div className={css.detail}>
      <NoteEditor
        value={text}
        onChangeContent={change}
        onBlur={leave}
        // What two people wrote may be longer together. A limit would then refuse every word, also in place of another.
        maxLength={stored.length > LONGEST_DETAIL ? undefined : LONGEST_DETAIL}
        placeholder="这里输入描述..."
        fieldClass={css.text}
      />
    </div>
  );
});
