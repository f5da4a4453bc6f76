// A database as a keen user has it after some years: series with a stored past, and single tasks in and outside a list.
import { endOfDay, formatDateToYMD, moveDays, startOfDay } from '#core/dates/day.ts';
import { RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { SharedCommon } from '#core/shared/SharedCommon.ts';
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import { RecurringTaskDateRecord } from '#core/schema/RecurringTaskDateRecord.ts';
import { REALM_SCHEMA_VERSION, schema } from '#core/schema/schema.ts';
import { Task } from '#core/schema/Task.ts';
import { User } from '#core/schema/User.ts';
import { UserData } from '#core/schema/UserData.ts';
import { readSeries } from '#core/series/readSeries.ts';
import { Database } from '#platform/objectdb/Database.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import { TaskStatus } from '#tasks/taskStatus.ts';

/** Taken in turn, with the days from one occurrence to the next: 200 series put some 60 tasks on every working day. */
const REPEATS = [
  { repeat: RepeatType.Daily, step: 1 },
  { repeat: RepeatType.Weekly, step: 7 },
  { repeat: RepeatType.Monthly, step: 30 },
  { repeat: RepeatType.Workday, step: 1 },
  { repeat: RepeatType.Weekly, step: 7 },
  { repeat: RepeatType.Monthly, step: 30 },
  { repeat: RepeatType.Weekly, step: 7 },
] as const;

/** Stored ones of each series, nearly all of them past. */
const OCCURRENCES = 20;
const HOUR = 3_600_000;

interface Amount {
  /** Masters and stored occurrences included. */
  tasks: number;
  /**
   * Each one takes 21 of the tasks, its master and 20 occurrences. 200 rules use 4,200, so 5,800
   * of 10,000 remain as single tasks. With too few `tasks` for the rules, no single ones are added
   * and the total is exceeded.
   */
  rules: number;
  /** The single tasks are spread evenly over so many days, most of them past. */
  days: number;
}

export async function fillWithTasks({ tasks, rules, days }: Amount): Promise<Database> {
  const database = await Database.open({ schema, schemaVersion: REALM_SCHEMA_VERSION });
  // Taken once, so that all dates keep their distance from the same day.
  const today = startOfDay(new Date());
  const listId = newObjectId();
  const stamps = { createdAt: today, updatedAt: today };

  database.write(() => {
    const createdBy = database.create(User, { _id: newObjectId(), name: '小明', isFormal: true });
    database.create(UserData, { _id: newObjectId(), qbid: createdBy._id, openListIds: [listId] });
    SharedCommon.updateUser(createdBy);
    SharedCommon.updateRealm(database);

    // `fields` is spread last, so a series can replace the status and the repeat given here.
    const addTask = (index: number, day: Date, fields: object = {}) => {
      // Even indexes are whole days that end with the day and carry `dateOnly`. Odd ones get a
      // full hour from 9 to 19: index 7 is due at 15:00, index 13 at 9:00.
      const isWhole = index % 2 === 0;
      const time = isWhole ? endOfDay(day) : new Date(startOfDay(day).getTime() + (8 + (index % 12)) * HOUR);
      return database.create(Task, {
        _id: newObjectId(),
        title: `任务 ${index}`,
        status: index % 3 === 0 ? TaskStatus.Finished : TaskStatus.Normal,
        level: index % 4,
        repeat: RepeatType.None,
        time,
        sortTime: time.getTime(),
        isWhole,
        dateOnly: isWhole ? formatDateToYMD(day) : null,
        categoryId: index % 3 === 0 ? listId : null,
        timezone: 'Asia/Shanghai',
        createdBy,
        ...stamps,
        ...fields,
      });
    };

    const addSeries = (index: number) => {
      const recurringTaskId = newObjectId();
      const { repeat, step } = REPEATS[index % REPEATS.length]!;
      // Starts 17 steps back, so that the last of the 20 occurrences lie ahead of today. The
      // remainder spreads series of the same kind over different days. Index 1 is weekly and
      // starts 17 × 7 + 1 = 120 days ago; its last occurrence comes 19 weeks later, 13 days from
      // today.
      const startDate = moveDays(today, (3 - OCCURRENCES) * step - (index % step));
      const belonging = { recurringTaskId, repeat };
      const task = addTask(index, startDate, { ...belonging, status: TaskStatus.RecurringSource });
      const rule = database.create(RecurringTask, {
        _id: recurringTaskId,
        task,
        repeat,
        startDate,
        version: 2,
        createdBy,
        ...stamps,
      });
      const series = readSeries(rule)!;
      // One day early, because `nextAfterDay` looks past the day it is given and the start itself
      // should come first.
      let date: Date | null = moveDays(startDate, -1);
      for (let count = 0; count < OCCURRENCES; count++) {
        date = series.nextAfterDay(date)!;
        const dateOnly = formatDateToYMD(date);
        // The index is that of the master, so all occurrences of a series share title, level and
        // list.
        addTask(index, date, { ...belonging, generatedAt: startOfDay(date), generatedDateOnly: dateOnly });
        // One record for each occurrence; its `task` is the master, not the occurrence just added.
        database.create(RecurringTaskDateRecord, {
          _id: newObjectId(),
          recurringTaskId,
          task,
          date: startOfDay(date),
          dateOnly,
          generatedDateOnly: dateOnly,
          type: 'derive',
          createdBy,
          ...stamps,
        });
      }
    };

    for (let index = 0; index < rules; index++) addSeries(index);
    // Goes on after the indexes that the series have used up, counting their occurrences.
    for (let index = rules * (OCCURRENCES + 1); index < tasks; index++) {
      // Steps of seven days, wrapped at `days`, then moved back by 70 percent of them. With 730
      // days the offsets run from -511 to 218; index 4,200 gives 200 - 511, which is 311 days ago.
      // The spread is even only if `days` is not a multiple of seven.
      addTask(index, moveDays(today, ((index * 7) % days) - Math.floor(days * 0.7)));
    }
  });
  return database;
}
