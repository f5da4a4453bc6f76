// What the store's screenshots show of a diary, a journal and its review, and of anniversaries.
import { AnniversaryRepeat } from '#diary/anniversaries/daysUntilDate.ts';

/** `image` is a place in `STORE_SEED_IMAGES`. */
export const STORE_DIARIES = [
  { daysBack: 12, title: '出门', content: '傍晚出门散步，晚风很舒服。', image: 0 },
  { daysBack: 8, title: '家里', content: '和妈妈打了电话，家里一切都好。', image: 1 },
  { daysBack: 3, title: '周三', content: '中午读了半小时书，剩下的事还在格子里。', image: 2 },
  { daysBack: 0, title: '今天', content: '这周的事快收尾了，下午去散了散步。', image: 4 },
] as const;

export const STORE_JOURNAL = {
  title: '这一周',
  content: [
    '周一开了周会，把这周的事理清楚了。早上照常去晨跑，跑完以后一整天都很有精神。',
    '周三读了半小时书，周四顺路买了水果。周五写完周报，心里一下子轻松了。',
    '给妈妈打了电话。周末散了步，看了一场电影，慢慢把这一周过完。',
  ].join('\n'),
  rating: 5,
  images: [0, 5, 6],
} as const;

export const STORE_REVIEW = {
  aiSummary: {
    opening: '这一周，你把每一天都过得踏实而有节奏。',
    body: '周会理顺了要做的事，晨跑一天也没有落下。半小时的书、顺路买的水果，都是忙碌里的小停顿。周报按时写完，你还记得给妈妈打电话，又把周末好好留给了散步和电影，这一周张弛有度。',
    closing: '剩下的事不用着急，慢慢来，好好过完这个周末就好。',
  },
  aiHighlights: ['晨跑还在继续', '写完了周报', '给妈妈打了电话'],
  aiMood: '踏实',
  aiStats: { taskTotal: 16, taskCompleted: 11, diaryCount: 2 },
};

/** On a date of their own, or so many days from today. */
export const STORE_ANNIVERSARIES = [
  { title: '妈妈生日', inDays: 18, repeat: AnniversaryRepeat.yearly },
  { title: '在一起', on: '2019-05-20', repeat: AnniversaryRepeat.yearly },
  { title: '宝宝生日', on: '2021-07-01', repeat: AnniversaryRepeat.yearly },
  { title: '搬家', inDays: 9, repeat: AnniversaryRepeat.none },
] as const;
