// Diary entries over two and a half years, long and short, with and without pictures.
import { formatDateToYMD, moveDays } from '#core/dates/day.ts';
import { createDiaryDoc } from '#core/records/journalDocs.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { Diary } from '#core/schema/Diary.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import { TEST_DIARY_IMAGE_BASE } from '#devtools/devtoolsSettings.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';

/** Two of them share a day: the second always finds it taken. */
const TEST_DIARIES: readonly [daysBack: number, images: number, content: string][] = [
  [
    365,
    1,
    '一年前的今天，我认真写下了第一篇日记。回头再看，那时的烦恼都已经走远了，只有写字的习惯留了下来。',
  ],
  [730, 0, '两年前的今天发生过什么，已经记不清了，只记得那天风很轻。'],
  [
    40,
    0,
    '早上六点半醒来，窗外还有一点雾。煮了粥，配着咸菜慢慢吃完。上午把拖了很久的报告写完，交出去的时候松了一口气。中午和同事去楼下吃面，聊起各自老家的冬天。下午开了两个会，有点困，喝了杯茶。傍晚走路回家，路边的桂花开了，香味跟了我一路。晚上洗完碗，给爸妈打了电话，看了几页书，十一点关灯，一天很满。',
  ],
  [88, 4, '今天拍了好多照片，天空、小巷和猫，舍不得删。'],
  [120, 3, '周末去河边散步，随手拍了几张。'],
  [7, 0, '这一周都很顺利，今晚早点睡觉吧。'],
  [15, 1, '下雨天，在家看书喝茶。'],
  [28, 0, '和老朋友聊了很久，心里轻松了许多呢。'],
  [55, 0, '平平静静的一天，没有什么特别的事。'],
  [73, 0, '突然很想吃一碗热汤面。'],
  [100, 1, '差不多第一百天了，居然还在写，给自己鼓鼓掌。'],
  [150, 0, '新买的杯子，每天早上都用它喝水。'],
  [200, 2, '夜深了睡不着，想了很多以后的事。'],
  [260, 0, '路过以前住的那条老街，店都换了呢。'],
  [300, 1, '翻到旧笔记，才发现自己变了这么多。'],
  [420, 0, '试着换个作息，早睡早起第一天。'],
  [500, 0, '大概第五百天了，谢谢当时开始动笔的自己。'],
  [600, 3, '普通的日子，也值得好好留下来呀。'],
  [730, 1, '大约两年前的某天，天气特别好。'],
  [900, 0, '很久以前的一天，只写了这么一句。'],
];

/**
 * Every entry of the list ends up in one of the two, so together they make its length, 20.
 */
interface Outcome {
  created: number;
  /** Their days had an entry. */
  skipped: number;
}

/** All or none. */
export function generateTestDiaries(today = new Date()): Outcome {
  const { realm, user } = currentOwner();
  // Only live entries of this user hold a day; a deleted one leaves it free.
  const own = activeObjects(realm, Diary).filtered('createdBy == $0', user);
  return realm.write(() => {
    const outcome = { created: 0, skipped: 0 };
    for (const [daysBack, count, content] of TEST_DIARIES) {
      const date = moveDays(today, -daysBack);
      const dateString = formatDateToYMD(date);
      // Asked anew for every entry, inside the write, so it also sees what this loop has just
      // created. That is why the second entry for 730 days back is skipped even on an empty
      // account.
      if (own.filtered('dateString == $0', dateString).length > 0) {
        outcome.skipped += 1;
        continue;
      }
      // Ten numbers are set aside for each day, so names do not collide while an entry has at most
      // ten pictures: 88 days back with four gives diary880.png to diary883.png. A count of 0
      // gives an empty list.
      const images = Array.from(
        { length: count },
        (_, place) => `${TEST_DIARY_IMAGE_BASE}diary${daysBack * 10 + place}.png`,
      );
      createDiaryDoc({ _id: newObjectId(), content, date, dateString, images });
      outcome.created += 1;
    }
    // Handed out through `realm.write`, so the caller gets the counts only once the write has gone
    // through.
    return outcome;
  });
}
