// The notifications that this device still has to show, and the tasks that they are for.
import { format } from 'date-fns';
import { useEffect, useState } from 'react';
import { formatDateToYMD } from '#core/dates/day.ts';
import { AppLogger } from '#core/diagnostics/Logger.ts';
import { Task } from '#core/schema/Task.ts';
import type { TriggerNotification } from '#platform/device/Notifications.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { isObjectId } from '#platform/objectdb/objectId.ts';
import { useDatabase } from '#platform/objectdb/useDatabase.ts';
import { BaseStore } from '#services/BaseStore.ts';
import { screenObserver } from '#services/screenObserver.tsx';
import { useUser } from '#services/useStores.ts';
import { syncHandler } from '#sync/syncHandler.ts';
import { checkedAndCleanNotification, checkReminderInMonth } from '#tasks/reminders/checkReminderInMonth.ts';
import { cleanTaskNotification, getAllNoti, notifiedTaskId } from '#tasks/reminders/taskNotifications.ts';
import { EmptyView } from '#ui/controls/EmptyView.tsx';
import { LoadingView } from '#ui/overlays/Loading.tsx';
import css from './NotificationsPage.module.css';

export const NotificationsPage = screenObserver(BaseStore, usePending, {
  navProps: { title: '通知列表' },
  showSafeBottom: true,
});

function usePending() {
  const database = useDatabase();
  const user = useUser();
  const { notifications, loading, refreshNotifications } = useNotificationsWithTasks(database);
  const actions = {
    清空: () => void cleanTaskNotification(),
    刷新: () => void refreshNotifications(),
    刷新通知: () => {
      void checkReminderInMonth(database, user, true);
      void checkedAndCleanNotification();
    },
    同步: () => void syncHandler.sync({ hideToast: true, forceSync: true }),
  };
  return (
    <>
      <div className={css.actions}>
        {Object.entries(actions).map(([label, onPress]) => (
          <button key={label} type="button" onClick={onPress}>
            {label}
          </button>
        ))}
      </div>
      {notifications.length === 0 && (loading ? <Waiting /> : <EmptyView height="60%" tips="没有通知" />)}
      <ul className={`scroller ${css.list}`}>
        {notifications.map(({ notiId, triggerTime, taskId, taskTitle, taskTime }) => (
          <li key={notiId}>
            <span>触发时间: {format(triggerTime, 'yyyy-MM-dd HH:mm')}</span>
            <small>{notiId}</small>
            {taskId && (
              <p>
                任务: {taskTitle || '未找到任务'}
                <br />
                时间: {taskTime || '无时间'}
              </p>
            )}
          </li>
        ))}
      </ul>
    </>
  );
}

const Waiting = () => (
  <div className={css.waiting}>
    <LoadingView style={{ position: 'static' }} />
    加载中...
  </div>
);

interface Entry {
  notiId: string;
  /** Epoch milliseconds. */
  triggerTime: number;
  taskId: string;
  taskTitle: string;
  taskTime: string;
}

interface Pending {
  notifications: readonly Entry[];
  loading: boolean;
}

/** What changes meanwhile shows after the next refresh. */
function useNotificationsWithTasks(database: Database) {
  const [pending, setPending] = useState<Pending>({ notifications: [], loading: true });
  useEffect(() => {
    void readEntries(database).then((entries) => setPending(withEntries(entries)));
  }, [database]);
  const refreshNotifications = async () => {
    setPending((old) => ({ ...old, loading: true }));
    setPending(withEntries(await readEntries(database)));
  };
  return { ...pending, refreshNotifications };
}

/** A failure leaves the list as it was. */
const withEntries =
  (entries: readonly Entry[] | null) =>
  ({ notifications }: Pending): Pending => ({ notifications: entries ?? notifications, loading: false });

/** The latest first; null when they can't be read. */
async function readEntries(database: Database): Promise<Entry[] | null> {
  try {
    const entries = (await getAllNoti()).map((notification) => describe(database, notification));
    return entries.toSorted((a, b) => b.triggerTime - a.triggerTime);
  } catch (error) {
    AppLogger.error('加载通知错误:', error);
    return null;
  }
}

function describe(database: Database, notification: TriggerNotification): Entry {
  const taskId = notifiedTaskId(notification) ?? '';
  // A deleted task still has its title.
  const task = isObjectId(taskId) ? database.find(Task, taskId) : null;
  return {
    notiId: notification.id,
    triggerTime: notification.timestamp,
    taskId,
    // On phones, days of a series ring that are not stored yet.
    taskTitle: task?.title ?? (notification.data.day ? notification.body : ''),
    taskTime: task ? dayOf(task) : '',
  };
}

function dayOf({ time, isWhole, dateOnly }: Task): string {
  if (!time) return '无日期';
  return (isWhole && dateOnly) || formatDateToYMD(time);
}
