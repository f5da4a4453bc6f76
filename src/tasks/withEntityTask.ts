// For screens that work on a stored task: an occurrence that is still virtual is stored first.
import { toJSONPure, type Plain } from '#core/records/plainData.ts';
import type { Task } from '#core/schema/Task.ts';
import { toTaskRef, type TaskRow } from './TaskRef.ts';
import { TaskService } from './TaskService.ts';
import { toastIfFailed } from './TaskResult.ts';

/** When that fails the user is told, and the action doesn't run. */
export function withEntityTask<Row extends TaskRow>(
  row: Row,
  action: (task: Row | Plain<Task>) => void,
): void {
  if (!row.isVirtual) {
    action(row);
    return;
  }
  const result = TaskService.materialize(toTaskRef(row));
  if (toastIfFailed(result)) action(toJSONPure(result.data));
}
