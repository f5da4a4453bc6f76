// Tells the user why a task operation was refused.
import { toast } from '#core/ports.ts';
import { TaskErrorCode, type TaskResult, type TaskSuccess } from './TaskResult.ts';

const titles = new Map<TaskErrorCode, string>([
  [TaskErrorCode.SHARED_LIST_MOVE_FORBIDDEN, '无法移动'],
  [TaskErrorCode.REPEAT_REQUIRES_TIME, '无法设置重复'],
]);

/** True when it succeeded. */
export function toastIfFailed<T>(result: TaskResult<T>): result is TaskSuccess<T> {
  if (!result.ok) toast.error({ text1: titles.get(result.code) ?? '操作失败', text2: result.message });
  return result.ok;
}
