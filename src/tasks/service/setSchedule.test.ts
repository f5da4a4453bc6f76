import { describe, expect, test, vi } from 'vitest';
import { RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { Task } from '#core/schema/Task.ts';
import { TaskQuery } from '#tasks/queries/TaskQuery.ts';
import { runWrite } from '#tasks/runWrite.ts';
import { setUpTasks } from '#tasks/testing/setUpTasks.ts';
import { addSeries, addTask, scheduleOf, shownOn, storedTasks } from '#tasks/testing/taskFixtures.ts';
import { toTaskRef } from '#tasks/TaskRef.ts';
import { TaskService } from '#tasks/TaskService.ts';

const DAILY = { repeat: RepeatType.Daily };
const TEN_MINUTES_BEFORE = { type: 1, data: 10 };

const engine = setUpTasks('2025-03-07 08:00');

test('a new time moves one occurrence alone and keeps its reminder while it has a clock time', async () => {
  const { first, master } = addSeries('2025-03-07 09:00', DAILY, { reminderConfig: TEN_MINUTES_BEFORE });
  const ref = toTaskRef(first);
  const noon = { time: new Date(2025, 2, 7, 12), isWhole: false };
  TaskService.setTime(ref, noon);
  expect(storedTasks().slice(0, 2)).toEqual(['2025-03-07 12:00', '2025-03-08 09:00']);
  expect((await engine.rings()).get(first._id)).toEqual(new Date(2025, 2, 7, 11, 50));
  TaskService.setTime(ref, { ...noon, isWhole: true });
  expect([first.dateOnly, first.reminderConfig]).toEqual(['2025-03-07', {}]);
  expect((await engine.rings()).has(first._id)).toBe(false);
  expect(TaskService.setTime(toTaskRef(master), noon)).toMatchObject({ code: 'NOT_FOUND' });
});

test('a reminder needs a date', async () => {
  const [timed, undated] = [addTask('2025-03-08 09:00'), addTask(null)];
  expect(TaskService.setReminder(toTaskRef(undated), TEN_MINUTES_BEFORE)).toEqual({
    ok: true,
    data: undated,
  });
  expect(undated.reminderConfig).toEqual({});
  TaskService.setReminder(toTaskRef(timed), TEN_MINUTES_BEFORE);
  expect(await engine.rings()).toEqual(new Map([[timed._id, new Date(2025, 2, 8, 8, 50)]]));
  expect(engine.events).toMatchObject([{ taskId: timed._id, fields: ['reminderConfig'] }]);
});

test('an occurrence without its date is an undated task of the inbox', () => {
  const { rule } = addSeries('2025-03-07', DAILY);
  const result = TaskService.clearSchedule({ recurringTaskId: rule._id, date: '2025-03-20' });
  const inbox = TaskQuery.collection(activeObjects(engine.realm, Task), engine.user);
  expect(result).toEqual({ ok: true, data: inbox.items[0] });
  expect(shownOn(['2025-03-20'])).toEqual([[]]);
});

describe('a schedule', () => {
  test('of a whole series is told for the task that carries it', () => {
    const { first, master } = addSeries('2025-03-07', DAILY);
    TaskService.setSchedule(toTaskRef(first), scheduleOf('2025-03-08', DAILY));
    const taskId = master._id;
    expect(engine.events).toEqual([{ type: 'updated', taskId, fields: ['time', 'repeat'] }]);
  });

  test.each([
    { schedule: { time: null }, code: 'REPEAT_REQUIRES_TIME', message: '设置重复前需要先设置日期' },
    {
      schedule: { endDate: new Date(2025, 2, 6) },
      code: 'INVALID_INPUT',
      message: '结束日期不能早于开始日期',
    },
  ])('with $schedule is refused, for masters too', ({ schedule, code, message }) => {
    const { first, master } = addSeries('2025-03-07', DAILY);
    for (const task of [first, master, addTask('2025-03-07')]) {
      const result = TaskService.setSchedule(toTaskRef(task), scheduleOf('2025-03-07', DAILY, schedule));
      expect(result).toEqual({ ok: false, code, message });
    }
    expect(storedTasks()).toHaveLength(5);
    expect(engine.events).toEqual([]);
  });

  test('for a master without its rule is refused', () => {
    const { rule, master } = addSeries('2025-03-07', DAILY);
    runWrite(() => (rule.docStatus = 99));
    const result = TaskService.setSchedule(toTaskRef(master), scheduleOf('2025-03-09', DAILY));
    expect(result).toMatchObject({ ok: false, code: 'NOT_FOUND' });
  });

  test('that cannot be written leaves everything as it was; inside another write that one fails too', () => {
    const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
    const ref = toTaskRef(addSeries('2025-03-07', DAILY).first);
    const before = storedTasks();
    vi.spyOn(engine.realm, 'create').mockImplementation(() => {
      throw new Error('full');
    });
    const set = () => TaskService.setSchedule(ref, scheduleOf('2025-03-09', DAILY));
    expect(set()).toEqual({ ok: false, code: 'WRITE_FAILED', message: '修改日期失败，请重试' });
    expect(() => runWrite(set)).toThrow('full');
    expect(storedTasks()).toEqual(before);
    expect(engine.events).toEqual([]);
    warn.mockRestore();
  });
});
