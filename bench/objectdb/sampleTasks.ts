// The same tasks in every run: spread over two years, half of them whole-day ones, in 60 lists and 300 series.
import { formatDateToYMD } from '#core/dates/day.ts';

const DAY = 86_400_000;
const MIDDLE = Date.UTC(2025, 5, 15);
const WORDS = [
  '买牛奶',
  '写周报',
  'call Bob',
  '健身',
  '读书笔记',
  'Review PR',
  '交水电费',
  '复习英语',
  'plan trip',
  '开会',
];

export const USER_ID = sampleId(1);
/** The user is a member of two thirds of the lists. */
export const LIST_IDS = Array.from({ length: 40 }, (_, index) => sampleId(100 + index));

export type SampleTask = ReturnType<typeof sampleTasks>[number];

export interface Week {
  firstDay: string;
  /** The day after the last one. */
  endDay: string;
  start: Date;
  end: Date;
}

export function sampleTasks(count: number, firstIndex = 0) {
  const random = randomNumbers(firstIndex + 7);
  const word = () => WORDS[random(WORDS.length)]!;
  return Array.from({ length: count }, (_, offset) => {
    const index = firstIndex + offset;
    const time = new Date(MIDDLE + (random(730) - 365) * DAY + random(1440) * 60_000);
    const isWhole = random(2) === 0;
    return {
      _id: sampleId(1000 + index),
      title: `${word()} ${word()} ${index}`,
      status: random(3) ? 1 : 2,
      repeat: 0,
      level: random(4),
      detail: random(3) ? null : `备注 ${word()}，${word()}，${word()}。Lorem ipsum dolor sit amet ${index}`,
      time,
      isWhole,
      dateOnly: isWhole ? formatDateToYMD(time) : null,
      categoryId: random(3) ? sampleId(100 + random(60)) : null,
      recurringTaskId: random(10) ? null : sampleId(500 + random(300)),
      sortTime: time.getTime(),
      sortCreatedAt: MIDDLE,
      createdAt: new Date(MIDDLE),
      updatedAt: new Date(MIDDLE),
      docStatus: 0,
      timezone: 'Asia/Shanghai',
      syncInfo: { status: 1, failureCount: 0, retryTime: null },
      createdBy: USER_ID,
    };
  });
}

/** The week that begins so many days after the middle of the two years. */
export function sampleWeek(day: number): Week {
  const start = new Date(2025, 5, 15 + day);
  const end = new Date(2025, 5, 22 + day);
  return { firstDay: formatDateToYMD(start), endDay: formatDateToYMD(end), start, end };
}

function sampleId(n: number): string {
  return n.toString(16).padStart(24, '0');
}

/** Numbers from 0 up to a limit, the same ones for the same seed. */
function randomNumbers(seed: number): (limit: number) => number {
  let state = seed;
  return (limit) => {
    state = (Math.imul(state, 1_664_525) + 1_013_904_223) >>> 0;
    return Math.floor((state / 2 ** 32) * limit);
  };
}
