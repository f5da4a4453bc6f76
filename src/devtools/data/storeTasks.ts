// The tasks of the store's screenshots: a week with something to do each day, and a month around it.
import { getCalendarDates } from '#core/dates/calendarDates.ts';
import { dateFromDateOnly, formatDateToYMD } from '#core/dates/day.ts';
import { RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { getAllDaysOfWeek, getWeekStart, MONDAY } from '#core/dates/week.ts';

export interface StoreTask {
  title: string;
  /** 0 neither, 1 urgent, 2 important, 3 both. */
  level: number;
}

const RUN = { title: '晨跑', level: 0, repeat: RepeatType.Daily };
const MEETING = { title: '周会', level: 3, repeat: RepeatType.Weekly };
const RENT = { title: '交房租', level: 1, repeat: RepeatType.Monthly };

/** By weekday, from Sunday on. */
const WEEK: readonly (readonly StoreTask[])[] = [
  [],
  [],
  [{ title: '给妈妈打电话', level: 2 }],
  [{ title: '读书 30 分钟', level: 2 }],
  [{ title: '买水果', level: 1 }],
  [{ title: '写周报', level: 3 }],
  [
    { title: '看电影', level: 0 },
    { title: '周末散步', level: 2 },
  ],
];

/** For the quadrants that are empty today. */
const EXTRAS: readonly StoreTask[] = [
  { title: '回消息', level: 3 },
  { title: '整理发票', level: 2 },
  { title: '取快递', level: 1 },
  { title: '听播客', level: 0 },
];

/** For the month's other days, in turn. */
const FILLERS: readonly StoreTask[] = [
  '看牙医',
  '浇花',
  '还花呗',
  '倒垃圾',
  '英语课',
  '洗床单',
  '理发',
  '整理相册',
  '缴水电',
  '买菜',
  '拉伸',
  '早睡',
].map((title) => ({ title, level: 0 }));
/** Every so many days there is nothing to do. */
const FREE_DAY = 8;

export const STORE_TASK_TITLES = [RUN, MEETING, RENT, ...WEEK.flat(), ...EXTRAS, ...FILLERS].map(
  ({ title }) => title,
);

/** Only the run is done on the day itself. */
export const isDone = ({ title }: StoreTask, day: string, today: string): boolean =>
  day < today || (day === today && title === RUN.title);

/** All days are "YYYY-MM-DD". A series begins on the first of its days. */
export function planStoreTasks(now: Date) {
  const today = formatDateToYMD(now);
  const month = today.slice(0, 7);
  const nextMonth = formatDateToYMD(new Date(now.getFullYear(), now.getMonth() + 1, 1));
  const week = getAllDaysOfWeek(now).map(formatDateToYMD);
  const grid = getCalendarDates(month, getWeekStart()).map(({ day }) => day);
  const sinceThisWeek = grid.filter((day) => day >= week[0]!);
  return {
    series: [
      { ...RUN, days: sinceThisWeek },
      { ...MEETING, days: sinceThisWeek.filter((day) => weekdayOf(day) === MONDAY) },
      { ...RENT, days: [`${month}-01`, nextMonth] },
    ],
    single: grid.flatMap((day) => {
      const tasks = week.includes(day) ? tasksInWeek(day, today) : fillersOn(day);
      return tasks.map((task) => ({ ...task, day }));
    }),
  };
}

const weekdayOf = (day: string): number => dateFromDateOnly(day).getDay();

function tasksInWeek(day: string, today: string): readonly StoreTask[] {
  const weekday = weekdayOf(day);
  const tasks = WEEK[weekday]!;
  if (day !== today) return tasks;
  const present = [RUN, ...tasks, ...(weekday === MONDAY ? [MEETING] : [])].map(({ level }) => level);
  return [...tasks, ...EXTRAS.filter(({ level }) => !present.includes(level))];
}

function fillersOn(day: string): readonly StoreTask[] {
  const number = Number(day.slice(8));
  return number % FREE_DAY === 0 ? [] : [FILLERS[number % FILLERS.length]!];
}
