import { beforeEach, describe, expect, test, vi } from 'vitest';
import { describeInZones } from '#core/dates/zones/describeInZones.ts';
import { type RepeatInfo, RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { getRecurringEndDate } from '#core/dates/taskDay.ts';
import { applyLocale, MONDAY } from '#core/dates/week.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { updateTaskDoc } from '#core/records/taskDocs.ts';
import { DOC_STATUS } from '#core/schema/bookkeeping.ts';
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import { Task } from '#core/schema/Task.ts';
import { materializeInTx } from '#tasks/resolveTask.ts';
import { runWrite } from '#tasks/runWrite.ts';
import { setUpTasks } from '#tasks/testing/setUpTasks.ts';
import { addSeries, addTask, scheduleOf, shownOn, storedTasks } from '#tasks/testing/taskFixtures.ts';
import { updateTaskStatusPure } from './changeTask.ts';
import { deleteCurrentAndFollowingRecurringTasks } from './endSeries.ts';
import { RecurringService } from './RecurringService.ts';
import { updateRecurringTask } from './updateRecurringTask.ts';

const NONE = { repeat: RepeatType.None };
const DAILY = { repeat: RepeatType.Daily };
const WEEKLY = { repeat: RepeatType.Weekly };
const MONTHLY = { repeat: RepeatType.Monthly };
const onMondayAndWednesday = { repeat: RepeatType.Custom, customType: 'WEEK', interval: 1, weekInfo: [1, 3] };
const everySecondWeek = (...weekInfo: number[]) => ({ ...onMondayAndWednesday, interval: 2, weekInfo });

const setup = setUpTasks('2025-03-07 00:00');

const rules = () => [...activeObjects(setup.realm, RecurringTask)];
const store = (rule: RecurringTask, date: string) =>
  runWrite(() => materializeInTx({ recurringTaskId: rule._id, date }))!;
const finish = (task: Task) => runWrite(() => updateTaskStatusPure(task, 2));
const shownDays = (days: string[]) => days.filter((_, i) => shownOn(days)[i]!.length > 0);

describe('a new schedule for a task', () => {
  beforeEach(() => vi.setSystemTime(new Date(2025, 2, 7)));

  test('without a repeat before and after moves the task itself', () => {
    const task = addTask('2025-03-07');
    expect(updateRecurringTask(setup.realm, task, scheduleOf('2025-03-09 10:00', NONE))).toBe(task);
    expect(storedTasks()).toEqual(['2025-03-09 10:00']);
    expect(task).toMatchObject({ dateOnly: null, sortTime: new Date(2025, 2, 9, 10).getTime() });
  });

  test('with its first repeat makes it the first occurrence of a series', () => {
    const task = addTask('2025-03-07', { title: '写信' });
    expect(updateRecurringTask(setup.realm, task, scheduleOf('2025-03-08', DAILY))).toBe(task);
    expect(task).toMatchObject({ dateOnly: '2025-03-08', recurringTaskId: rules()[0]?._id });
    expect(storedTasks()).toEqual(['2025-03-08', '2025-03-09', '2025-03-10', '2025-03-11']);
  });

  test('with a repeat but no date writes nothing', () => {
    const task = addTask(null);
    expect(
      updateRecurringTask(setup.realm, task, { ...scheduleOf('2025-03-08', DAILY), time: null }),
    ).toBeNull();
    expect(task.docStatus).toBe(DOC_STATUS.NORMAL);
  });

  test('that repeats, for one day of a series, is that of the series', () => {
    const { first, rule, master } = addSeries('2025-03-10', WEEKLY);
    finish(first);
    const edited = store(rule, '2025-03-17');
    runWrite(() => updateTaskDoc(edited, { detail: '自己的内容' }));
    expect(updateRecurringTask(setup.realm, edited, scheduleOf('2025-03-18', WEEKLY))).toBe(master);
    expect(storedTasks()).toEqual([
      '2025-03-10 status 2',
      '2025-03-17',
      '2025-03-18',
      '2025-03-25',
      '2025-04-01',
    ]);
    expect(rules()).toMatchObject([{ startDate: new Date(2025, 2, 18) }]);
  });

  test('without a repeat leaves one plain task of a series', () => {
    const { first } = addSeries('2025-03-07', DAILY);
    const result = updateRecurringTask(setup.realm, first, scheduleOf('2025-03-09', NONE));
    expect(storedTasks()).toEqual(['2025-03-09']);
    expect(result).toMatchObject({ recurringTaskId: null, generatedAt: null, repeat: 0 });
    expect(rules()).toEqual([]);
    expect(shownDays(['2025-03-07', '2025-03-08', '2025-03-09', '2025-03-10'])).toEqual(['2025-03-09']);
  });
});

describeInZones(() => {
  test('a new clock time reaches the open occurrences from today on', () => {
    vi.setSystemTime(new Date(2025, 2, 7, 8));
    const { first, rule, master } = addSeries('2025-03-07 09:00', DAILY);
    const withoutStatus = store(rule, '2025-03-11');
    runWrite(() => (withoutStatus.status = null));
    finish(store(rule, '2025-03-10'));
    vi.setSystemTime(new Date(2025, 2, 8, 23));
    const reminderConfig = { type: 1, data: 30 };
    const schedule = scheduleOf('2025-03-07 10:00', DAILY, { reminderConfig });
    expect(updateRecurringTask(setup.realm, master, schedule)).toBe(master);
    expect(storedTasks()).toEqual([
      '2025-03-07 09:00',
      '2025-03-08 10:00',
      '2025-03-09 10:00',
      '2025-03-10 09:00 status 2',
      '2025-03-11 10:00 status null',
    ]);
    expect(withoutStatus.reminderConfig.reminderDate).toEqual(new Date(2025, 2, 11, 9, 30));
    expect(first.docStatus).toBe(DOC_STATUS.NORMAL);
  });

  test('a later first day takes away what lies before it, but for what is done', () => {
    vi.setSystemTime(new Date(2025, 2, 7));
    const { first, rule, master } = addSeries('2025-03-07', DAILY);
    finish(first);
    updateRecurringTask(setup.realm, master, scheduleOf('2025-03-09', DAILY));
    expect(storedTasks()).toEqual(['2025-03-07 status 2', '2025-03-09', '2025-03-10', '2025-03-11']);
    expect(rule.startDate).toEqual(new Date(2025, 2, 9));
    expect(shownDays(['2025-03-07', '2025-03-08', '2025-03-09', '2025-03-12'])).toEqual([
      '2025-03-07',
      '2025-03-09',
      '2025-03-12',
    ]);
    // Back again: the days that were cut off are open once more.
    updateRecurringTask(setup.realm, master, scheduleOf('2025-03-07', DAILY));
    expect(storedTasks()).toEqual([
      '2025-03-07 status 2',
      '2025-03-08',
      '2025-03-09',
      '2025-03-10',
      '2025-03-11',
    ]);
  });

  test('a monthly series that moves within the month leaves no open task on its old days', () => {
    vi.setSystemTime(new Date(2025, 2, 7));
    const { rule, master } = addSeries('2025-03-10', MONTHLY);
    finish(store(rule, '2025-05-10'));
    updateRecurringTask(setup.realm, master, scheduleOf('2025-03-15', MONTHLY));
    expect(storedTasks()).toEqual(['2025-03-15', '2025-04-15', '2025-05-10 status 2', '2025-05-15']);
    updateRecurringTask(setup.realm, master, scheduleOf('2025-03-10', MONTHLY));
    expect(shownOn(['2025-04-10', '2025-05-10', '2025-06-10']).map((tasks) => tasks.length)).toEqual([
      1, 1, 1,
    ]);
  });

  test('the end of a series cuts off and opens days', () => {
    vi.setSystemTime(new Date(2025, 2, 7));
    const { rule, master } = addSeries('2025-03-07 09:00', DAILY);
    const until = (day?: number) =>
      updateRecurringTask(
        setup.realm,
        master,
        scheduleOf('2025-03-07 09:00', DAILY, { endDate: day ? new Date(2025, 2, day, 12) : null }),
      );
    until(8);
    expect(storedTasks()).toEqual(['2025-03-07 09:00', '2025-03-08 09:00']);
    expect(rule.endDateOnly).toBe('2025-03-08');
    until(9);
    expect(storedTasks().slice(2)).toEqual(['2025-03-09 09:00']);
    until();
    expect(shownDays(['2025-03-09', '2025-03-10'])).toEqual(['2025-03-09', '2025-03-10']);
  });

  test('a series that grows leaves the occurrences that the user had moved outside it', () => {
    vi.setSystemTime(new Date(2025, 2, 7));
    const { rule, master } = addSeries('2025-03-12', DAILY, { endDate: new Date(2025, 2, 14) });
    const [moved13th, moved14th] = ['2025-03-13', '2025-03-14'].map((day) => store(rule, day));
    runWrite(() => {
      updateTaskDoc(moved13th!, { time: new Date(2025, 2, 20, 23, 59) });
      updateTaskDoc(moved14th!, { time: new Date(2025, 2, 8, 23, 59) });
    });
    const schedule = scheduleOf('2025-03-12', DAILY, { endDate: new Date(2025, 2, 16) });
    updateRecurringTask(setup.realm, master, schedule);
    updateRecurringTask(setup.realm, master, { ...schedule, ...scheduleOf('2025-03-10', DAILY) });
    expect(storedTasks()).toEqual(['08', '10', '11', '12', '15', '16', '20'].map((day) => `2025-03-${day}`));
  });

  test('this and all following occurrences go, on the first day the whole series', () => {
    vi.setSystemTime(new Date(2025, 2, 7));
    const { rule } = addSeries('2025-03-07', DAILY);
    const deleteFrom = (day: number) =>
      runWrite(() => deleteCurrentAndFollowingRecurringTasks(setup.realm, rule, new Date(2025, 2, day, 9)));
    deleteFrom(9);
    expect(rule).toMatchObject({ endDate: new Date(2025, 2, 8), endDateOnly: '2025-03-08' });
    expect(storedTasks()).toEqual(['2025-03-07', '2025-03-08']);
    deleteFrom(20);
    expect(rule.endDateOnly).toBe('2025-03-08');
    deleteFrom(7);
    expect(storedTasks()).toEqual([]);
    expect(shownDays(['2025-03-06', '2025-03-07', '2025-03-08'])).toEqual([]);
  });
});

test.each([
  { change: 'another repeat', from: DAILY, to: scheduleOf('2025-03-11', WEEKLY), days: ['11', '18', '25'] },
  {
    change: 'another first day of a weekly series',
    from: WEEKLY,
    to: scheduleOf('2025-03-11', WEEKLY),
    days: ['11', '18', '25'],
  },
  {
    change: 'other chosen days',
    from: onMondayAndWednesday,
    to: scheduleOf('2025-03-10', { ...onMondayAndWednesday, weekInfo: [2, 4] }),
    days: ['11', '13', '18'],
  },
])('$change of a series that was made just now leaves nothing behind', ({ from, to, days }) => {
  vi.setSystemTime(new Date(2025, 2, 7));
  const { rule, master } = addSeries('2025-03-10', from);
  expect(updateRecurringTask(setup.realm, master, to)).toBe(master);
  expect(rules()).toEqual([rule]);
  expect(storedTasks()).toEqual(days.map((day) => `2025-03-${day}`));
});

test('every second week means the same days to all members of a list, until one of them chooses others', () => {
  vi.setSystemTime(new Date(2025, 2, 7));
  const inMarch = Array.from({ length: 31 }, (_, place) => `2025-03-${String(place + 1).padStart(2, '0')}`);
  const shown = () => shownDays(inMarch).map((day) => Number(day.slice(-2)));
  applyLocale(0);
  const { master } = addSeries('2025-03-11', everySecondWeek(2, 0));
  expect(shown()).toEqual([11, 23, 25]);

  applyLocale(MONDAY);
  expect(shown()).toEqual([11, 23, 25]);
  updateRecurringTask(setup.realm, master, scheduleOf('2025-03-11', everySecondWeek(0, 2)));
  expect(shown()).toEqual([11, 23, 25]);
  updateRecurringTask(setup.realm, master, scheduleOf('2025-03-11', everySecondWeek(2, 6, 0)));
  expect(shown()).toEqual([11, 15, 16, 25, 29, 30]);
});

test('another repeat leaves the past to what somebody made of it, there and back', () => {
  vi.setSystemTime(new Date(2025, 2, 3, 6));
  const { first, rule, master } = addSeries('2025-03-03 07:00', DAILY);
  const days = Array.from({ length: 14 }, (_, place) => `2025-03-${String(place + 3).padStart(2, '0')}`);
  const shown = () => shownDays(days).map((day) => Number(day.slice(-2)));
  const repeat = (repeatInfo: RepeatInfo) =>
    updateRecurringTask(setup.realm, master, scheduleOf('2025-03-03 07:00', repeatInfo));
  finish(first);
  finish(store(rule, '2025-03-08'));
  runWrite(() => updateTaskDoc(store(rule, '2025-03-06'), { detail: '膝盖疼' }));
  vi.setSystemTime(new Date(2025, 2, 12, 6));
  repeat({ repeat: RepeatType.Workday });
  expect(shown()).toEqual([3, 6, 8, 12, 13, 14]);
  repeat(DAILY);
  expect(shown()).toEqual([3, 6, 8, 12, 13, 14, 15, 16]);
  expect(rules()).toEqual([rule]);
});

test('what was finished in one go stays finished when the series gets other days', () => {
  vi.setSystemTime(new Date(2025, 2, 3, 6));
  const { rule, master } = addSeries('2025-03-03 07:00', DAILY);
  vi.setSystemTime(new Date(2025, 2, 12, 6));
  RecurringService.finishUntilYesterday(rule._id);
  updateRecurringTask(setup.realm, master, scheduleOf('2025-03-03 07:00', WEEKLY));
  expect(storedTasks().filter((task) => task.endsWith('status 2'))).toHaveLength(9);
});

test('a new end of a whole-day series leaves the clock time that one of its days was given', () => {
  vi.setSystemTime(new Date(2025, 2, 7));
  const { rule, master } = addSeries('2025-03-07', DAILY);
  const timed = store(rule, '2025-03-08');
  runWrite(() => updateTaskDoc(timed, { time: new Date(2025, 2, 8, 14), isWhole: false }));
  // The date sheet gives the start of the day.
  const schedule = scheduleOf('2025-03-07', DAILY, {
    time: new Date(2025, 2, 7),
    endDate: new Date(2025, 2, 9),
  });
  updateRecurringTask(setup.realm, master, schedule);
  expect(storedTasks()).toEqual(['2025-03-07', '2025-03-08 14:00', '2025-03-09']);
});

test.each([
  { made: 'Asia/Shanghai', when: '2025-03-10 09:00', read: 'America/Los_Angeles' },
  { made: 'America/Los_Angeles', when: '2025-03-09 20:00', read: 'Asia/Shanghai' },
])('a series made in $made ends on the day that was chosen in $read', ({ made, when, read }) => {
  vi.stubEnv('TZ', made);
  vi.setSystemTime('2025-03-10T00:00Z');
  const { rule, master } = addSeries(when, DAILY);
  vi.stubEnv('TZ', read);
  const days = ['2025-03-10', '2025-03-11', '2025-03-12', '2025-03-13'];
  const schedule = { ...scheduleOf('2025-03-10', DAILY), time: master.time, isWhole: false };
  const until = (endDate: Date | null) => {
    updateRecurringTask(setup.realm, master, { ...schedule, endDate });
    return shownDays(days);
  };
  expect(until(new Date(2025, 2, 11))).toEqual(days.slice(0, 2));
  expect(until(getRecurringEndDate(rule))).toEqual(days.slice(0, 2));
  expect(until(new Date(2025, 2, 12))).toEqual(days.slice(0, 3));
  runWrite(() => deleteCurrentAndFollowingRecurringTasks(setup.realm, rule, new Date(2025, 2, 11)));
  expect(getRecurringEndDate(rule)).toEqual(new Date(2025, 2, 10, 23, 59, 59, 999));
  vi.unstubAllEnvs();
});

test('in another zone a series keeps its days when its clock time changes', () => {
  vi.stubEnv('TZ', 'Asia/Shanghai');
  vi.setSystemTime('2025-03-10T00:00Z');
  const { master } = addSeries('2025-03-10 09:00', DAILY);
  vi.stubEnv('TZ', 'America/Los_Angeles');
  // 18:00 on the 9th here was 09:00 on the 10th there; 06:00 is still the 9th there.
  updateRecurringTask(setup.realm, master, scheduleOf('2025-03-09 06:00', DAILY));
  const days = ['2025-03-09', '2025-03-10', '2025-03-11', '2025-03-12', '2025-03-13', '2025-03-14'];
  expect(shownOn(days).map((tasks) => tasks.length)).toEqual([1, 1, 1, 1, 1, 1]);
  vi.unstubAllEnvs();
});
