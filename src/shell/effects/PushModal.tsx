// The dialog of a reminder: the task, and what can be done with it at once.
import { useEffect, useState } from 'react';
import { getYMDHM } from '#core/dates/dateText.ts';
import { toDate } from '#core/dates/day.ts';
import { dayText } from '#core/dates/taskDay.ts';
import { toJSONPure, type Plain } from '#core/records/plainData.ts';
import { queryTaskDoc } from '#core/records/taskDocs.ts';
import type { Task } from '#core/schema/Task.ts';
import { device } from '#platform/device/device.ts';
import { isObjectId } from '#platform/objectdb/objectId.ts';
import { openTaskDetail } from '#services/openDetail.ts';
import { useStores } from '#services/useStores.ts';
import { toTaskRef } from '#tasks/TaskRef.ts';
import { TaskService } from '#tasks/TaskService.ts';
import { TaskStatus } from '#tasks/taskStatus.ts';
import { toastIfFailed } from '#tasks/TaskResult.ts';
import css from './PushModal.module.css';

function PushModal({ taskId }: { taskId: string }) {
  const { customDialogStore } = useStores();
  // As it was when the dialog opened: nothing moves under the finger.
  const [task] = useState(() => toJSONPure(isObjectId(taskId) ? queryTaskDoc(taskId) : null));

  const end = (status: typeof TaskStatus.Finished | typeof TaskStatus.Abandoned) => {
    if (task && toastIfFailed(TaskService.setStatus(toTaskRef(task), status))) customDialogStore.hide();
  };
  return (
    <div className={css.card}>
      <header className={css.header}>
        <h2>任务提醒</h2>
        <time>{timeText(task)}</time>
      </header>
      {task ? (
        <>
          <button
            type="button"
            className={css.task}
            onClick={() => customDialogStore.hide(() => openTaskDetail(task._id))}
          >
            <h3>{task.title}</h3>
            {task.detail && <p>{task.detail}</p>}
          </button>
          <div className={css.buttons}>
            <button type="button" onClick={() => end(TaskStatus.Abandoned)}>
              放弃
            </button>
            <button type="button" data-main onClick={() => end(TaskStatus.Finished)}>
              完成
            </button>
          </div>
        </>
      ) : (
        <>
          <p className={css.missing}>出错啦～任务已不存在</p>
          <div className={css.buttons}>
            <button type="button" onClick={() => customDialogStore.hide()}>
              知道啦
            </button>
          </div>
        </>
      )}
    </div>
  );
}

function timeText(task: Plain<Task> | null): string {
  if (!task?.time) return '未知时间';
  const time = toDate(task.time);
  return (task.isWhole && dayText(time, task.dateOnly)) || getYMDHM(time);
}

/** Shows the task of a reminder that the user pressed. The device keeps presses while nobody listens: none is lost while the app starts anew or changes the account. */
export function usePushForegroundEvent(): void {
  const { customDialogStore } = useStores();
  useEffect(() => {
    const show = (taskId = '') =>
      customDialogStore.show({
        label: '任务提醒',
        contentStyle: { paddingBlock: 0 },
        renderContent: () => <PushModal key={taskId} taskId={taskId} />,
      });
    return device.notifications.onPress(({ data }) => {
      if (data.type !== 'TASK') return;
      if (data.day) void storeOccurrence(data).then(show);
      else show(data._id);
    });
  }, [customDialogStore]);
}

/** Most reminders of a series are for days that nobody has stored yet. */
async function storeOccurrence(data: Record<string, string>): Promise<string | undefined> {
  const { storePressedOccurrence } = await import('#tasks/reminders/seriesAhead.ts');
  return storePressedOccurrence(data)?._id;
}
