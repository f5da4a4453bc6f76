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
  ['both add lines', '- 牛奶', '- 牛奶\n- 面包', '- 牛奶\n- 啤酒', '- 牛奶\n- 面包\n- 啤酒'],
  ['both write above', '牛奶', '面包\n牛奶', '啤酒\n牛奶', '面包\n啤酒\n牛奶'],
  [
    'both go on with a sentence',
    '去了公园。',
    '去了公园，很好玩。',
    '去了公园，吃了面。',
    '去了公园，很好玩，吃了面。',
  ],
  ['one adds, one deletes', '牛奶、鸡蛋、面包', '牛奶、面包', '牛奶、鸡蛋、鸭蛋、面包', '牛奶、鸭蛋、面包'],
  ['both delete', '牛奶、鸡蛋、面包', '鸡蛋、面包', '牛奶、面包', '面包'],
  ['one deletes all', '牛奶、鸡蛋', '', '牛奶、鸡蛋、啤酒', '啤酒'],
  ['both add the same', '牛奶', '牛奶、面包、啤酒', '牛奶、鸡蛋、面包', '牛奶、面包、啤酒、鸡蛋'],
  ['one has got the other already', '牛奶', '牛奶、面包、啤酒', '牛奶、啤酒', '牛奶、面包、啤酒'],
  ['both edit a clause', '买两斤苹果', '买三斤苹果', '买两斤红苹果', '买三斤红苹果'],
  [
    'both edit the same word',
    '带伞，买两斤苹果',
    '带伞，买三斤苹果',
    '带伞，买五斤苹果',
    '带伞，买三斤苹果，买五斤苹果',
  ],
  ['signs of two units', '好😀', '好😁', '很好😀', '很好😁'],
  ['both change a time', '9点出发', '14点出发', '19点出发', '14点出发\n19点出发'],
  ['both change a price', '苹果3.50元', '苹果13.50元', '苹果3.55元', '苹果13.50元\n苹果3.55元'],
])('%s', (_, before, there, here, merged) => {
  expect(mergeTexts(before, there, here)).toBe(merged);
});
