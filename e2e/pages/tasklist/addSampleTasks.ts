// What the list of the pictures shows, and as many more as are asked for.
import { formatDateToYMD, moveDays, startOfDay } from '#core/dates/day.ts';
import { RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { createTagDoc } from '#core/records/taskDocs.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import { addSeries, addTask } from '#tasks/testing/taskFixtures.ts';

/**
 * Fills a database with sample tasks: hand-written ones in several states, then `count` numbered
 * ones, then two repeating series. Dates are given as offsets and resolved by `when`, so the
 * samples keep their distance from the current day. That day is taken once, as the module loads,
 * and a page left open past midnight keeps the old one.
 */
const today = startOfDay(new Date());

export const dayFromNow = (days: number): string => formatDateToYMD(moveDays(today, days));

/** "0 14:00": today at that time; "-2": the whole day before yesterday. */
const when = (text: string): string => text.replace(/^\S+/, (days) => dayFromNow(Number(days)));

const ring = { reminderConfig: { type: 1, data: 10 } };
/**
 * One sub-task per argument: `steps(true, false, false)` gives the ids "0", "1" and "2", the first
 * with status 2 and the others with 1.
 */
const steps = (...done: boolean[]) => ({
  subTasks: done.map((isDone, index) => ({
    subId: String(index),
    title: String(index),
    status: isDone ? 2 : 1,
    createdAt: today,
    updatedAt: today,
  })),
});

/**
 * Creates the record at once, so it is called inside the write below. The result is meant to be
 * spread into a task, which takes both the record and its id.
 */
const tag = (title: string, color: string) => {
  const record = createTagDoc({ _id: newObjectId(), title, color, titleColor: '#000000' });
  return { tag: record, tagId: record._id };
};

export function addSampleTasks(database: Database, count: number): void {
  database.write(() => {
    const money = tag('花钱', '#FFEBCD');
    const family = tag('家人', '#FFDAB9');
    addTask(when('-2'), { title: '催物业补开装修押金收据', level: 1, ...money });
    addTask(when('0 14:00'), {
      title: '和方师傅确认橱柜尺寸，水槽往左挪 5 公分',
      detail: '带上改过的平面图，量完拍照发到家庭群里',
      level: 3,
      ...tag('待确认', '#E6E6FA'),
      ...ring,
    });
    addTask(when('0'), { title: '把地板尾款转给王师傅，转完截图留底', level: 2 });
    addTask(when('0 18:30'), {
      title: '闭水试验满 48 小时，去看楼下天花板',
      ...steps(true, false, false),
      ...ring,
    });
    addTask(when('3 10:00'), { title: '看窗帘布料，要遮光的', ...family, ...ring });
    addTask(when('5'), { title: '空调内机位置复尺', level: 1 });
    addTask(null, { title: '比较三家洗碗机的安装条件和售后，列成一张表', ...steps(false, false) });
    addTask(null, { title: '书房要不要做到顶书柜' });
    for (const title of ['订地板', '量窗户', '选门把手']) addTask(when('-1'), { title, status: 2 });
    addTask(when('-3'), {
      title: '自己刷墙',
      detail: `${'先铲掉旧的墙皮，再刮两遍腻子。'.repeat(12)}最后上乳胶漆。`,
      status: 3,
    });
    for (let index = 0; index < count; index += 1) {
      // Tasks 0, 7, 14 and so on carry a detail, the others an empty one.
      const detail = index % 7 === 0 ? '带说明的任务' : '';
      // The days start over after 200, so a count of 2000 puts ten tasks on each day from today
      // on. Task 205 falls on day 5 with level 1.
      addTask(when(String(index % 200)), { title: `任务 ${index}`, level: index % 4, detail });
    }
  });
  // Fourteen days back is two whole weeks, so the weekly series lands on today.
  addSeries(
    when('-14 09:30'),
    { repeat: RepeatType.Weekly },
    { title: '去工地看进度，每个房间拍一张发到家庭群', detail: '重点看水电和防水，走之前关总闸', ...ring },
  );
  // Ten days back in steps of two lands on today as well.
  addSeries(
    when('-10'),
    { repeat: RepeatType.Custom, customType: 'DAY', interval: 2 },
    { title: '给新家开窗通风' },
  );
}
