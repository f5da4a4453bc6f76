// The account of somebody who has planned and written everything down for five years.
import { endOfDay, formatDateToYMD, getDeviceTimezone, moveDays, startOfDay } from '#core/dates/day.ts';
import { RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { MONDAY } from '#core/dates/week.ts';
import { Anniversary } from '#core/schema/Anniversary.ts';
import { Diary } from '#core/schema/Diary.ts';
import { Note } from '#core/schema/Note.ts';
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import { RecurringTaskDateRecord } from '#core/schema/RecurringTaskDateRecord.ts';
import { Tag } from '#core/schema/Tag.ts';
import { Task, TaskStatus } from '#core/schema/Task.ts';
import { OBJECT_STORAGE_ADDRESS } from '#core/settings.ts';
import type { Backend } from '../../server/Backend.ts';
import { newRecord, newStamps } from '../../server/storage/newRecord.ts';

/** The account signs in with it. */
export const ADDRESS = 'years@example.org';

/**
 * The sum of everything the account holds. Ordinary tasks fill whatever the other kinds leave of
 * it.
 */
const RECORDS = 85_000;

const DAYS = 5 * 365;
const DAYS_AHEAD = 60;
const LISTS = 60;
const TAGS = 20;
const ANNIVERSARIES = 60;
const HABITS = 14;

const SENTENCES = [
  '早上跑步时河边起了雾，午休绕去新房，阳光正好落在地板上。',
  '乐乐今天第一次自己系好了鞋带，高兴得在楼道里跑了两圈。',
  '晚饭后和妈妈通了电话，她说院子里的桂花开了，让我们周末回去。',
  '方案改到第三版，终于都点了头，回家路上买了一束花。',
];
const TITLES = ['给妈妈打电话', '买牛奶和鸡蛋', '改完周报', '约牙医', '取快递', '交水电费', '整理照片'];

/** Gives the record's id. */
type Add = (
  model: Parameters<typeof newRecord>[0] & { modelName: string },
  day: Date,
  fields: object,
) => string;

/** The server draws another picture for each name. */
const photos = (name: string, count: number): string[] =>
  Array.from({ length: count }, (_, index) => `${OBJECT_STORAGE_ADDRESS}sample/${name}${index}.png`);

/**
 * Walks through the sentences from the place `from` and starts again after the last: write(2, 3)
 * joins the fourth and the first.
 */
const write = (sentences: number, from: number): string =>
  Array.from({ length: sentences }, (_, index) => SENTENCES[(from + index) % SENTENCES.length]).join('');

/** Without a clock hour: the whole day. */
function dueOn(day: Date, hour?: number) {
  // Only a missing hour means the whole day; hour 0 would be midnight.
  const isWhole = hour === undefined;
  // A whole day is due at its end. Otherwise the hour is added in milliseconds: hour 8 is
  // 28,800,000 after the start of the day.
  const time = isWhole ? endOfDay(day) : new Date(day.getTime() + hour * 3_600_000);
  return {
    time: time.toISOString(),
    isWhole,
    dateOnly: isWhole ? formatDateToYMD(day) : null,
    sortTime: time.getTime(),
    timezone: getDeviceTimezone(),
  };
}

function addWritings(add: Add, days: readonly Date[]): void {
  for (const [index, day] of days.entries()) {
    const text = formatDateToYMD(day);
    add(Diary, day, {
      date: day.toISOString(),
      dateString: text,
      content: write(2 + (index % 9), index),
      images: photos(`diary${index}`, index % 4),
    });
    // A diary entry is written for each day, a note only on Mondays: 260 or 261 of them in 1,825
    // days.
    if (day.getDay() !== MONDAY) continue;
    add(Note, day, {
      title: `第${index}天`,
      content: write(5 + (index % 20), index),
      rating: 1 + (index % 5),
      attachment: photos(`note${index}`, 3),
      startDate: day.toISOString(),
      startDateString: text,
    });
  }
}

/** Done on six days of each week, and not yet today. */
function addHabit(add: Add, days: readonly Date[], habit: number, rule: string): void {
  // Even habits have a clock hour, from 7 for habit 0 to 19 for habit 12; odd ones last the whole
  // day.
  const hour = habit % 2 === 0 ? 7 + habit : undefined;
  const firstDay = days[0]!;
  // Shared by the master and every finished task of the habit, so that all carry the same rule id.
  const series = {
    title: `习惯 ${habit + 1}`,
    level: habit % 4,
    repeat: RepeatType.Daily,
    recurringTaskId: rule,
  };
  const status = TaskStatus.RecurringSource;
  // Comes first because the rule and the date records below refer to its id.
  const master = add(Task, firstDay, { ...series, ...dueOn(firstDay, hour), status });
  // The _id given here replaces the one that add makes, since the fields are spread last. The
  // tasks already name this id.
  add(RecurringTask, firstDay, {
    _id: rule,
    originalTaskId: master,
    task: master,
    repeat: RepeatType.Daily,
    repeatInfo: { repeat: RepeatType.Daily },
    weekStart: MONDAY,
    startDate: firstDay.toISOString(),
    holdsFrom: formatDateToYMD(firstDay),
    version: 2,
  });
  // The slice leaves out today, the last day. The filter drops one weekday: habit 8 skips day 1,
  // as 8 % 7 is 1. Each day that is left gives two records, a finished task and its date record.
  for (const day of days.slice(0, -1).filter((each) => each.getDay() !== habit % 7)) {
    const due = dueOn(day, hour);
    const generatedDateOnly = formatDateToYMD(day);
    const finishedAt = endOfDay(day).toISOString();
    add(Task, day, {
      ...series,
      ...due,
      status: TaskStatus.Finished,
      finishedAt,
      updatedAt: finishedAt,
      changeTimes: { whole: 0, status: Date.parse(finishedAt) },
      generatedAt: day.toISOString(),
      generatedDateOnly,
    });
    add(RecurringTaskDateRecord, day, {
      task: master,
      recurringTaskId: rule,
      date: day.toISOString(),
      dateOnly: generatedDateOnly,
      derivedTime: due.time,
      generatedDateOnly,
      type: 'derive',
      updatedAt: new Date(0).toISOString(),
    });
  }
}

/** From the first day to two months ahead, again and again. One of a hundred was never done. */
function addTask(add: Add, index: number, tags: readonly string[], lists: readonly string[]): void {
  // Index 0 falls on the first day, 1,824 days ago, index 1,824 on today and 1,884 on the last
  // day, 60 ahead. Index 1,885 starts again at the first day.
  const offset = (index % (DAYS + DAYS_AHEAD)) - DAYS + 1;
  const day = moveDays(startOfDay(new Date()), offset);
  const isDone = offset < 0 && index % 100 > 0;
  // The remainders of the index choose the fields, so each run gives the same mixture. Index 7 is
  // a finished task of level 3, due at hour 15 (8 + 7), in the list at place 7 and without a tag.
  // Every 25th task has no due date at all: spreading false adds nothing.
  add(Task, day, {
    title: `${TITLES[index % TITLES.length]} ${index}`,
    status: isDone ? TaskStatus.Finished : TaskStatus.Normal,
    finishedAt: isDone ? endOfDay(day).toISOString() : null,
    level: index % 4,
    repeat: RepeatType.None,
    detail: index % 5 === 0 ? write(3, index) : null,
    tagId: index % 3 === 0 ? tags[index % TAGS] : null,
    // Half of them are in the inbox, a quarter in one long list.
    categoryId: [null, null, lists[0], lists[index % LISTS]][index % 4],
    ...(index % 25 > 0 && dueOn(day, index % 3 === 0 ? undefined : 8 + (index % 12))),
  });
}

/** Gives the account's id. */
export function addFiveYears(backend: Backend): string {
  const { accounts, lists, records } = backend;
  const today = startOfDay(new Date());
  // In order, with today as the last entry; addHabit relies on both ends.
  const days = Array.from({ length: DAYS }, (_, index) => moveDays(today, index - DAYS + 1));
  const firstDay = days[0]!;
  return backend.transaction(() => {
    const account = accounts.create();
    accounts.bind(account, { kind: 'email', value: ADDRESS }, { email: ADDRESS });
    // A list comes with the membership of its creator.
    let count = 2 * LISTS;
    // Every record but the lists goes through here, which keeps count right. The fields come last
    // and may replace the id or the stamps, so the id is returned from the finished record and not
    // from _id.
    const add: Add = (model, day, fields) => {
      const _id = backend.newId();
      const record = { _id, createdBy: account, ...newStamps(day.getTime()), ...fields };
      records.put(model.modelName, newRecord(model, record));
      count += 1;
      return record._id;
    };
    // Made by the lists' own method and not by add, which is why count starts with them.
    const listIds = Array.from({ length: LISTS }, (_, index) => lists.create(account, `清单 ${index + 1}`));
    const tags = Array.from({ length: TAGS }, (_, index) =>
      add(Tag, firstDay, { title: `标签 ${index + 1}`, color: '#FAEBD7' }),
    );
    // One every 30 days; the last is 1,770 days after the first day, so still in the past.
    for (let index = 0; index < ANNIVERSARIES; index++) {
      const date = moveDays(firstDay, index * 30);
      add(Anniversary, date, { title: `纪念日 ${index + 1}`, date: date.toISOString(), isRepeat: true });
    }
    addWritings(add, days);
    // The rule's id is made beforehand because task and rule refer to each other: the master needs
    // it before the rule is written.
    for (let habit = 0; habit < HABITS; habit++) addHabit(add, days, habit, backend.newId());
    // Must follow all other additions, as it takes what is left. Lists, tags, anniversaries,
    // writings and habits come to about 46,090 records, which leaves some 38,910 tasks. A quarter
    // of them, about 9,700, go to the first list.
    const tasks = RECORDS - count;
    for (let index = 0; index < tasks; index++) addTask(add, index, tags, listIds);
    return account;
  });
}
