import { expect, test } from 'vitest';
import { mergeTexts } from './mergeTexts.ts';

test.each<[story: string, before: string, there: string, here: string, merged: string]>([
  [
    'both add to a list',
    '牛奶、鸡蛋',
    '牛奶、鸡蛋、面包、退烧药',
    '牛奶、鸡蛋、啤酒',
    '牛奶、鸡蛋、面包、退烧药、啤酒',
  ],
  ['both begin', '', '记得带伞', '买牛奶', '记得带伞\n买牛奶'],
  ['both begin a page', '', '真开心！', '[ ] 买牛奶', '真开心！\n[ ] 买牛奶'],
  ['both add lines', '- 牛奶', '- 牛奶\n- 面包', '- 牛奶\n- 啤酒', '- 牛奶\n- 面包\n- 啤酒'],
  ['both write above', '牛奶', '面包\n牛奶', '啤酒\n牛奶', '面包\n啤酒\n牛奶'],
  [
    'both go on with a sentence',
    '去了公园。',
    '去了公园，很好玩。',
    '去了公园，吃了面。',
    '去了公园，很好玩，吃了面。',
  ],
  [
    'both go on after a sentence',
    '真开心！',
    '真开心！去了公园。',
    '真开心！吃了面。',
    '真开心！去了公园。吃了面。',
  ],
  [
    'one goes on with a cry',
    '吃了面。睡了。',
    '吃了面。睡了。真好！',
    '吃了饭。睡了。',
    '吃了饭。睡了。真好！',
  ],
  ['one adds, one deletes', '牛奶、鸡蛋、面包', '牛奶、面包', '牛奶、鸡蛋、鸭蛋、面包', '牛奶、鸭蛋、面包'],
  ['a list with blanks', '牛奶 鸡蛋 面包', '牛奶 面包', '牛奶 鸡蛋 面包 啤酒', '牛奶 面包 啤酒'],
  ['both delete', '牛奶、鸡蛋、面包', '鸡蛋、面包', '牛奶、面包', '面包'],
  ['both delete one of two that are alike', '牛奶、鸡蛋、牛奶', '牛奶、鸡蛋', '鸡蛋、牛奶', '鸡蛋'],
  ['one deletes all', '牛奶、鸡蛋', '', '牛奶、鸡蛋、啤酒', '啤酒'],
  ['one deletes all of a sentence', '牛奶，鸡蛋', '牛奶，鸡蛋，啤酒', '', '啤酒'],
  ['one deletes all, one corrects', '周三，去医院', '', '周四，去医院', '周四，去医院'],
  ['one deletes, one corrects', '周三开会\n带电脑', '带电脑', '周四开会\n带电脑', '周四开会\n带电脑'],
  ['both add the same', '牛奶', '牛奶、面包、啤酒', '牛奶、鸡蛋、面包', '牛奶、面包、啤酒、鸡蛋'],
  ['numbers that end alike', '预算', '预算，租金1,000', '预算，押金2,000', '预算，租金1,000，押金2,000'],
  ['one has got the other already', '牛奶', '牛奶、面包、啤酒', '牛奶、啤酒', '牛奶、面包、啤酒'],
  [
    'the same on two days',
    '周一\n周二\n周三',
    '周一\n- 跑步\n周二\n周三',
    '周一\n周二\n- 跑步\n周三',
    '周一\n- 跑步\n周二\n- 跑步\n周三',
  ],
  [
    'both tick',
    '[ ] 甲\n[ ] 乙\n[ ] 丙',
    '[x] 甲\n[ ] 乙\n[x] 丙',
    '[ ] 甲\n[x] 乙\n[ ] 丙',
    '[x] 甲\n[x] 乙\n[x] 丙',
  ],
  ['numbers of a list', '1. 牛奶\n2. 鸡蛋\n3. 面包', '1. 鸡蛋\n2. 面包', '1. 牛奶\n2. 面包', '2. 面包'],
  ['the first of a line goes', '买：\n牛奶、鸡蛋', '买：\n鸡蛋', '买：\n牛奶、鸭蛋', '买：\n鸭蛋'],
  ['each goes on with its own', '吃面。', '吃面条。很香。', '吃拉面。很贵。', '吃面条。很香。吃拉面。很贵。'],
  ['what belongs to an item', '牛奶', '牛奶\n鸡蛋', '牛奶，两盒', '牛奶，两盒\n鸡蛋'],
  [
    'far enough apart',
    '牛奶，鸡蛋，面包',
    '牛奶两盒，鸡蛋，面包',
    '牛奶，鸡蛋，面包，啤酒',
    '牛奶两盒，鸡蛋，面包，啤酒',
  ],

  // A statement that nobody has made
  ['both reword a clause', '妈妈做饭', '爸爸做饭', '妈妈买菜', '爸爸做饭\n妈妈买菜'],
  ['both edit a clause', '买两斤苹果', '买三斤苹果', '买两斤红苹果', '买三斤苹果\n买两斤红苹果'],
  [
    'both edit the same word',
    '带伞，买两斤苹果',
    '带伞，买三斤苹果',
    '带伞，买五斤苹果',
    '带伞，买三斤苹果\n带伞，买五斤苹果',
  ],
  [
    'both reword a sentence',
    '每天2次，每次1片',
    '每天3次，每次1片',
    '每天2次，每次2片',
    '每天3次，每次1片\n每天2次，每次2片',
  ],
  ['clauses with blanks', '3点 开会', '5点 开会', '3点 看牙医', '5点 开会\n3点 看牙医'],
  ['one rewords, one goes on', '已付50元', '已付80元', '已付50元，还差30元', '已付80元\n已付50元，还差30元'],
  [
    'a list in a sentence',
    '周一、周三我接，妈妈做饭',
    '周一、周五我接，妈妈做饭',
    '周二、周三我接，妈妈做饭',
    '周一、周五我接，妈妈做饭\n周二、周三我接，妈妈做饭',
  ],
  [
    'quotes',
    '他说：“好。”',
    '他说：“好。”就走了。',
    '他说：“好。”我很高兴。',
    '他说：“好。”就走了。他说：“好。”我很高兴。',
  ],
  ['signs of two units', '好😀', '好😁', '很好😀', '好😁\n很好😀'],
  ['both change a time', '9点出发', '14点出发', '19点出发', '14点出发\n19点出发'],
  ['both change a price', '苹果3.50元', '苹果13.50元', '苹果3.55元', '苹果13.50元\n苹果3.55元'],
  [
    'both change an address',
    'https://a.cn/b?c=1,2',
    'https://a.cn/d?c=1,2',
    'https://a.cn/b?c=1,3',
    'https://a.cn/d?c=1,2\nhttps://a.cn/b?c=1,3',
  ],
])('%s', (_, before, there, here, merged) => {
  expect(mergeTexts(before, there, here)).toBe(merged);
  // Either may arrive once more.
  expect(mergeTexts(before, merged, here)).toBe(merged);
  expect(mergeTexts(before, there, merged)).toBe(merged);
});

test('of texts that would keep the server busy for seconds both stand there', () => {
  const [before, there, here] = ['一', '二', '三'].map((word) => `${word}、`.repeat(2_000_000));
  // Not by the clock: others may be using the processor.
  const used = process.cpuUsage();
  expect(mergeTexts(before!, there!, here!) === `${there}\n${here}`).toBe(true);
  expect(process.cpuUsage(used).user).toBeLessThan(1_000_000);
});

test('of long texts both stand there once, though each goes on with its own', () => {
  const [one, other] = ['晴。', '雨。'].map((words) => words.repeat(20_000));
  const both = mergeTexts('', one!, other!);
  expect(mergeTexts(other!, both, `${other}冷。`) === `${both}冷。`).toBe(true);
  expect(mergeTexts(one!, both, `${one}热。`) === `${one}热。\n${other}`).toBe(true);
});
