/*
 * Opens three rows of one daily series through withEntityTask: one that is stored, one that is
 * still virtual and one deleted before it is opened. The ids that reach the action show for which
 * rows it ran, and the toast filled in at the start records the refusal.
 */
import { expect, test, vi } from 'vitest';
import { RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { toast } from '#core/ports.ts';
import { setUpTasks } from './testing/setUpTasks.ts';
import { addSeries, shownOn } from './testing/taskFixtures.ts';
import { toTaskRef, type TaskRow } from './TaskRef.ts';
import { TaskService } from './TaskService.ts';
import { withEntityTask } from './withEntityTask.ts';

setUpTasks('2025-03-07 08:00');

test('an occurrence is stored before something is done with it; if it cannot be, the user is told', () => {
  const error = vi.fn<typeof toast.error>();
  toast.fill({ error, success: vi.fn(), info: vi.fn() });
  addSeries('2025-03-07', { repeat: RepeatType.Daily });
  const [stored, virtual, deleted] = shownOn(['2025-03-07', '2025-03-20', '2025-03-21']).flat();
  const ids: string[] = [];
  const open = (row: TaskRow) => withEntityTask(row, ({ _id }) => ids.push(_id));
  open(stored!);
  open(virtual!);
  // The 20th is read again here, because opening it has stored it meanwhile.
  expect(ids).toEqual([stored!._id, shownOn(['2025-03-20'])[0]![0]!._id]);
  TaskService.delete(toTaskRef(deleted!));
  open(deleted!);
  expect(ids).toHaveLength(2);
  expect(error).toHaveBeenCalledWith({ text1: '操作失败', text2: '任务不存在或已删除' });
});
