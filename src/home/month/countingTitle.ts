// The title of a day's sheet over the month: it counts along while the sheet is open.
import { createAtom } from 'mobx';
import { activeObjects } from '#core/records/recordLayer.ts';
import { Task } from '#core/schema/Task.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import { shownDays } from '#tasks/observers/findDayLists.ts';
import { TaskView } from '#tasks/observers/TaskView.ts';

/** `day` is "YYYY-MM-DD". A MobX observer that calls the result is drawn again when the number changes. */
export function countingTitle(day: string): () => string {
  const { realm } = currentOwner();
  const task_result = activeObjects(realm, Task);
  let endWatching: (() => void) | undefined;
  const tasks = createAtom(
    'tasks of a day',
    () => (endWatching = new TaskView(realm).subscribe(() => tasks.reportChanged())),
    () => endWatching?.(),
  );
  return () => {
    tasks.reportObserved();
    // All that the sheet lists: the filter of the month narrows only what its days show.
    const [list] = shownDays([day], { task_result });
    return `${day.slice(8)}日 ${list!.tasks.length}个任务`;
  };
}
