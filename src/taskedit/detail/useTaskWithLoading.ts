// The task of a page, and the rule of its series.
import { useEffect, useEffectEvent, useState } from 'react';
import { queryTaskDoc } from '#core/records/taskDocs.ts';
import { isDeleted } from '#core/schema/bookkeeping.ts';
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import { Task } from '#core/schema/Task.ts';
import { useObject } from '#platform/objectdb/useDatabase.ts';
import type { ScreenNavigation } from '#platform/screen/navigation/NavigationCommands.ts';
import { useIsFocusedNew } from '#platform/screen/navigation/useNavigation.ts';
import { type DetailPanelRoutes, detailPanelStore } from '#services/openDetail.ts';
import { taskEvents } from '#tasks/taskEvents.ts';
import { Loading } from '#ui/overlays/Loading.tsx';

export type TaskNavigation = ScreenNavigation<DetailPanelRoutes>;

interface TaskPage {
  taskid: string;
  navigation: TaskNavigation;
}

/** Milliseconds that a sync may take to bring the task. */
const LONGEST_WAIT = 1500;

/** null: there is no such task. */
export function useTaskWithLoading({ taskid, navigation }: TaskPage): Task | null {
  const record = useObject(Task, taskid);
  const isThere = record !== null && !isDeleted(record.docStatus);
  const isFocused = useIsFocusedNew();
  const [wasThere, setWasThere] = useState(isThere);
  if (isThere && !wasThere) setWasThere(true);

  useEffect(() => {
    if (wasThere) return undefined;
    Loading.show({ showHud: true });
    const timer = setTimeout(Loading.hide, LONGEST_WAIT);
    return () => {
      clearTimeout(timer);
      Loading.hide();
    };
  }, [wasThere]);

  // Whoever deletes a task, or its series, is done with all its pages. What another device deletes they tell.
  const leaveIfDeleted = useEffectEvent(() => {
    if (!wasThere || queryTaskDoc(taskid)) return;
    if (navigation.isFocused()) navigation.goBack();
    else navigation.dropOut();
  });
  useEffect(() => taskEvents.on(({ type }) => type === 'deleted' && leaveIfDeleted()), []);

  // A series that is built anew takes its days along, and their pages: nobody wants to go back to them.
  const isGone = wasThere && !isThere;
  useEffect(() => {
    if (isGone && !isFocused) navigation.dropOut();
  }, [isGone, isFocused, navigation]);

  // What is on its way out keeps its content.
  return isThere || !isFocused ? record : null;
}

/** Shows the task that has taken the place of the page's own. */
export function followTask({ taskid, navigation }: TaskPage, { _id }: Task): void {
  if (_id === taskid) return;
  navigation.setParams({ taskid: _id });
  detailPanelStore.follow(taskid, _id);
}

/** null for a task that doesn't repeat, or has lost its rule. */
export function useRuleOf({ repeat, recurringTaskId }: Task): RecurringTask | null {
  const rule = useObject(RecurringTask, (repeat !== 0 && recurringTaskId) || '');
  return rule && !isDeleted(rule.docStatus) ? rule : null;
}
