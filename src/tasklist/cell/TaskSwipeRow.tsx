// The swipe row of a task, which also does what its buttons say.
import type { ReactNode } from 'react';
import { useStores } from '#services/useStores.ts';
import { toTaskRef } from '#tasks/TaskRef.ts';
import { TaskService } from '#tasks/TaskService.ts';
import { TaskStatus } from '#tasks/taskStatus.ts';
import { toastIfFailed } from '#tasks/TaskResult.ts';
import { askToDelete, changeTag } from '#tasklist/taskActions.ts';
import type { AnyTask } from './AnyTask.ts';
import { type SwipeAction, SwipeActionRow } from './SwipeActionRow.tsx';

interface TaskSwipeRowProps {
  task: AnyTask;
  /** Titled "放弃", "标签" or "删除". */
  actions: readonly SwipeAction[];
  isShut?: boolean;
  children: ReactNode;
}

/**
 * The titles are also the keys by which `act` in TaskSwipeRow picks what to do, so a title changed
 * here must be changed there too.
 */
export const TASK_ACTIONS: readonly SwipeAction[] = [
  { title: '放弃', color: 'var(--tips2)' },
  { title: '标签', color: 'var(--tips)' },
  { title: '删除', color: 'var(--warn)' },
];

export function TaskSwipeRow({ task, actions, isShut, children }: TaskSwipeRowProps) {
  const stores = useStores();

  // Goes by the title alone, not by the action's place or colour, so callers may pass a subset of
  // TASK_ACTIONS in another order.
  const act = ({ title }: SwipeAction) => {
    switch (title) {
      case '放弃':
        // Abandoning asks nothing first; the result goes straight to `toastIfFailed`.
        toastIfFailed(TaskService.setStatus(toTaskRef(task), TaskStatus.Abandoned));
        break;
      case '标签':
        changeTag(task);
        break;
      case '删除':
        askToDelete(stores, task);
        break;
      // An action with another title does nothing and reports nothing.
      default:
    }
  };

  return (
    <SwipeActionRow data={actions} onSwipe={act} isShut={isShut}>
      {children}
    </SwipeActionRow>
  );
}
