// A thousand tasks on one day, to see what long lists do.
import { format } from 'date-fns';
import { endOfDay } from '#core/dates/day.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import { TaskStatus } from '#core/schema/Task.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import { createTaskDocEnhance } from '#tasks/recurring/createTask.ts';
import { runWrite } from '#tasks/runWrite.ts';

export const TASK_COUNT = 1000;

/** All or none, in one transaction. The first one stands at the top of the day. */
export function createManyTasks(day: Date): void {
  const { user } = currentOwner();
  const time = endOfDay(day);
  const label = format(day, 'MM-dd');
  const base = Date.now();
  runWrite(() => {
    for (let number = 1; number <= TASK_COUNT; number++) {
      createTaskDocEnhance({
        _id: newObjectId(),
        title: `${label} 任务 ${String(number).padStart(4, '0')}`,
        status: TaskStatus.Normal,
        detail: '',
        level: 0,
        time,
        isWhole: true,
        repeat: 0,
        sortCreatedAt: base + TASK_COUNT - number,
        sortTime: time.getTime(),
        updatedBy: user,
      });
    }
  });
}
