import { beforeEach, expect, test, vi } from 'vitest';
import { RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { toast } from '#core/ports.ts';
import { activeObjects, deleteModel } from '#core/records/recordLayer.ts';
import { createTagDoc } from '#core/records/taskDocs.ts';
import { createEasyTaskListDoc } from '#core/records/taskListDocs.ts';
import { Task } from '#core/schema/Task.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import { TaskService } from '#tasks/TaskService.ts';
import { setUpTasks } from '#tasks/testing/setUpTasks.ts';
import { storedTasks } from '#tasks/testing/taskFixtures.ts';
import { showToastError, toastStore } from '#ui/overlays/showToast.ts';
import { NewTaskDraft, NO_SCHEDULE } from './NewTaskDraft.ts';

const engine = setUpTasks('2025-03-07 08:00');
let draft: NewTaskDraft;

beforeEach(() => {
  toast.fill({ error: showToastError, success: vi.fn(), info: vi.fn() });
  for (const { id } of toastStore.toasts) toastStore.forget(id);
  draft = new NewTaskDraft();
});

function submit(title: string): boolean {
  draft.setTitle(title);
  return draft.submit();
}
const addTag = (title: string) =>
  engine.realm.write(() => createTagDoc({ _id: newObjectId(), title, color: '#FFEBCD' }));
const addList = (title: string, mainListId: string | null = null) =>
  engine.realm.write(() => createEasyTaskListDoc({ _id: newObjectId(), title, mainListId }));
const tasks = () => [...activeObjects(engine.realm, Task).filtered('status != 9')];

test('several tasks share what was chosen, until the sheet opens again', () => {
  const list = addList('家里的事')._id;
  const tag = addTag('花钱');
  draft.begin({ date: new Date(2025, 2, 9, 10), level: 2, categoryId: list });
  draft.choose({ tag });
  expect([submit(' 买牛奶 '), draft.title, submit('买面包')]).toEqual([true, '', true]);
  draft.begin({});
  submit('跑步');

  const endOfSunday = new Date(2025, 2, 9, 23, 59, 59, 999);
  const shared = {
    status: 1,
    time: endOfSunday,
    isWhole: true,
    dateOnly: '2025-03-09',
    sortTime: endOfSunday.getTime(),
    level: 2,
    tagId: tag._id,
    categoryId: list,
    subCategoryId: null,
    updatedBy: engine.user,
  };
  expect(tasks()).toMatchObject([
    { title: '买牛奶', ...shared },
    { title: '买面包', ...shared },
    { title: '跑步', time: null, dateOnly: null, sortTime: null, level: 0, tagId: null, categoryId: null },
  ]);
});

test('what a sync deletes while the sheet is open is left out, so that the task is seen', () => {
  const [tag, list] = [addTag('花钱'), addList('家里的事')];
  const subList = addList('采购', list._id);
  draft.begin({ categoryId: list._id, subCategoryId: subList._id });
  draft.choose({ tag });
  submit('买牛奶');
  for (const gone of [subList, tag, list]) {
    engine.realm.write(() => deleteModel(gone));
    submit('买面包');
  }
  expect(tasks().map((task) => [task.categoryId, task.subCategoryId, task.tagId])).toEqual([
    [list._id, subList._id, tag._id],
    [list._id, null, tag._id],
    [list._id, null, null],
    [null, null, null],
  ]);
});

test('a schedule makes a series that rings, and goes as a whole', () => {
  draft.begin({});
  draft.choose({
    time: new Date(2025, 2, 7, 9),
    isWhole: false,
    repeatInfo: { repeat: RepeatType.Daily },
    endDate: new Date(2025, 2, 8, 23, 59),
    reminderConfig: { type: 1, data: 5 },
  });
  submit('跑步');
  expect(storedTasks()).toEqual(['2025-03-07 09:00', '2025-03-08 09:00']);
  expect(tasks()[0]!.reminderConfig.reminderDate).toEqual(new Date(2025, 2, 7, 8, 55));

  draft.choose(NO_SCHEDULE);
  submit('读书');
  const unscheduled = tasks().at(-1)!;
  expect(unscheduled).toMatchObject({ title: '读书', time: null, isWhole: true, repeat: 0 });
  expect(unscheduled.reminderConfig).toEqual({});
});

test.each([
  ['a blank title', '  ', () => {}, '还没有输入内容哦!'],
  [
    'a repeat without a day',
    '跑步',
    () => draft.choose({ repeatInfo: { repeat: RepeatType.Daily } }),
    '无法设置重复',
  ],
  [
    'a failed write',
    '跑步',
    () => {
      vi.spyOn(console, 'error').mockImplementationOnce(() => {});
      vi.spyOn(TaskService, 'create').mockImplementationOnce(() => {
        throw new Error('disk full');
      });
    },
    '创建失败，请稍后重试',
  ],
])('%s keeps the text and says why', (_, title, prepare, reason) => {
  prepare();
  expect([submit(title), draft.title, storedTasks()]).toEqual([false, title, []]);
  expect(toastStore.toasts.map((shown) => shown.title)).toEqual([reason]);
});
