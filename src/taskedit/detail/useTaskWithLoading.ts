// The task of a page, and the rule of its series.
import { useEffect, useEffectEvent, useState } from 'react';
import { queryTaskDoc } from '#core/records/taskDocs.ts';
import { isDeleted } from '#core/schema/bookkeeping.ts';
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import { Task } from '#core/schema/Task.ts';
import { useObject } from '#platform/objectdb/useDatabase.ts';
import { listeners } from '#platform/listeners.ts';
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

/** Ids of tasks. */
interface Replacement {
  before: string;
  after: string;
}

const replacements = listeners<Replacement>();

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

  const followReplacement = useEffectEvent(({ before, after }: Replacement) => {
    if (before === taskid) navigation.setParams({ taskid: after });
  });
  useEffect(() => replacements.subscribe((replacement) => followReplacement(replacement)), []);

  // Whoever deletes a task, its series or its list is done with all its pages. What another device deletes they tell.
  const leaveIfDeleted = useEffectEvent((taskIds: readonly string[]) => {
    if (!wasThere || (queryTaskDoc(taskid) && !taskIds.includes(taskid))) return;
    if (navigation.isFocused()) navigation.goBack();
    else navigation.dropOut();
  });
  useEffect(() => taskEvents.on((event) => event.type === 'deleted' && leaveIfDeleted(event.taskIds)), []);

  // What another device has deleted nobody wants to go back to.
  const isGone = wasThere && !isThere;
  useEffect(() => {
    if (isGone && !isFocused) navigation.dropOut();
  }, [isGone, isFocused, navigation]);

  // What is on its way out keeps its content.
  return isThere || !isFocused ? record : null;
}

/**
 * Every page of a task turns to the one that has taken its place. In a window that became narrow under a sheet, the page that
 * opened the sheet has given way to another.
 */
export function followTask(before: string, { _id: after }: Task): void {
  if (after === before) return;
  replacements.notify({ before, after });
  detailPanelStore.follow(before, after);
}

/** null for a task that doesn't repeat, or has lost its rule. */
export function useRuleOf({ repeat, recurringTaskId }: Task): RecurringTask | null {
  const rule = useObject(RecurringTask, (repeat !== 0 && recurringTaskId) || '');
  return rule && !isDeleted(rule.docStatus) ? rule : null;
}
