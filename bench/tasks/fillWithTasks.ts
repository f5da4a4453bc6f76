// A database as a keen user has it after two years: series with a stored past, and single tasks in and outside a list.
import { endOfDay, formatDateToYMD, moveDays, startOfDay } from '#core/dates/day.ts';
import { RepeatType } from '#core/dates/repeatType.ts';
import { SharedCommon } from '#core/records/SharedCommon.ts';
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import { RecurringTaskDateRecord } from '#core/schema/RecurringTaskDateRecord.ts';
import { REALM_SCHEMA_VERSION, schema } from '#core/schema/schema.ts';
import { Task } from '#core/schema/Task.ts';
import { User } from '#core/schema/User.ts';
import { UserData } from '#core/schema/UserData.ts';
import { Database } from '#platform/objectdb/Database.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import { TaskStatus } from '#tasks/taskStatus.ts';

const REPEATS = [RepeatType.Daily, RepeatType.Weekly, RepeatType.Workday, RepeatType.Monthly];
const OCCURRENCES = 20;
const HOUR = 3_600_000;

interface Amount {
  tasks: number;
  rules: number;
  /** The single tasks are spread evenly over so many days, most of them past. */
  days: number;
}

/** The number of tasks includes masters and stored occurrences. */
export async function fillWithTasks({ tasks, rules, days }: Amount): Promise<Database> {
  const realm = await Database.open({ schema, schemaVersion: REALM_SCHEMA_VERSION });
  const today = startOfDay(new Date());
  const listId = newObjectId();
  const stamps = { createdAt: today, updatedAt: today };

  realm.write(() => {
    const createdBy = realm.create(User, { _id: newObjectId(), name: '小明', isFormal: true });
    realm.create(UserData, { _id: newObjectId(), qbid: createdBy._id, openListIds: [listId] });
    SharedCommon.updateUser(createdBy);
    SharedCommon.updateRealm(realm);

    const addTask = (index: number, day: Date, fields: object = {}) => {
      const isWhole = index % 2 === 0;
      const time = isWhole ? endOfDay(day) : new Date(day.getTime() + (8 + (index % 12)) * HOUR);
      return realm.create(Task, {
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

    for (let index = 0; index < rules; index++) {
      const recurringTaskId = newObjectId();
      const repeat = REPEATS[index % REPEATS.length]!;
      const startDate = moveDays(today, -100);
      const series = { recurringTaskId, repeat };
      const task = addTask(index, startDate, { ...series, status: TaskStatus.RecurringSource });
      realm.create(RecurringTask, {
        _id: recurringTaskId,
        task,
        repeat,
        startDate,
        version: 2,
        createdBy,
        ...stamps,
      });
      for (let place = 0; place < OCCURRENCES; place++) {
        const date = moveDays(today, place - OCCURRENCES + 4);
        const dateOnly = formatDateToYMD(date);
        addTask(index, date, { ...series, generatedAt: date, generatedDateOnly: dateOnly });
        realm.create(RecurringTaskDateRecord, {
          _id: newObjectId(),
          recurringTaskId,
          task,
          date,
          dateOnly,
          generatedDateOnly: dateOnly,
          type: 'derive',
          createdBy,
          ...stamps,
        });
      }
    }
    for (let index = rules * (OCCURRENCES + 1); index < tasks; index++) {
      addTask(index, moveDays(today, ((index * 7) % days) - Math.floor(days * 0.7)));
    }
  });
  return realm;
}
