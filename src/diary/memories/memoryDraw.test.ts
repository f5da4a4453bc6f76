import { expect, test } from 'vitest';
import { dateFromDateOnly } from '#core/dates/day.ts';
import { buildWeightContext, calcMemoryWeight, type MemorySource, pickWeightedRandom } from './memoryDraw.ts';

const page = (day: string, fields: Partial<MemorySource> = {}): MemorySource => ({
  id: day,
  date: dateFromDateOnly(day),
  content: '',
  imageCount: 0,
  ...fields,
});

const MINUTE = 60_000;
const DAY = 24 * 60 * MINUTE;
const photos = (imageCount: number) => ({ imageCount });

interface Case {
  today: string;
  page: MemorySource;
  /** Days before now, with a minute more; never, when left out. */
  shown?: number;
  others?: readonly MemorySource[];
  weight: number;
  tip?: string;
}

test.each<[string, Case]>([
  [
    'this day three years ago',
    { today: '2025-03-07', page: page('2022-03-07'), weight: 13, tip: '3 年前的今天' },
  ],
  [
    'three days beside it',
    { today: '2025-03-07', page: page('2024-03-10'), weight: 13, tip: '1 年前的今天' },
  ],
  [
    'four days beside it',
    { today: '2025-03-07', page: page('2024-03-11'), weight: 5, tip: '翻到一篇更早的日记' },
  ],
  ['29 February', { today: '2025-02-28', page: page('2024-02-29'), weight: 13, tip: '1 年前的今天' }],
  ['30 December at New Year', { today: '2025-01-01', page: page('2024-12-30'), weight: 5 }],
  [
    '31 December, two years and a day',
    { today: '2025-01-01', page: page('2022-12-31'), weight: 5, tip: '翻到一篇更早的日记' },
  ],
  [
    'the 31st, a month and a day',
    { today: '2025-03-01', page: page('2025-01-31'), weight: 10, tip: '1 个月前的今天' },
  ],
  ['two months less two days', { today: '2025-03-12', page: page('2025-01-14'), weight: 5 }],
  [
    'two months and two days',
    { today: '2025-03-16', page: page('2025-01-14'), weight: 10, tip: '2 个月前的今天' },
  ],
  [
    'the 365th day',
    {
      today: '2025-03-07',
      page: page('2024-06-01'),
      others: [page('2023-06-02')],
      weight: 11,
      tip: '这是你记录的第 365 天',
    },
  ],
  ['today', { today: '2025-03-07', page: page('2025-03-07'), weight: 5 }],
  [
    'old, with photos, never seen',
    { today: '2025-03-07', page: page('2024-10-20', photos(5)), weight: 5, tip: '翻到一篇更早的日记' },
  ],
  [
    'old, not seen for long',
    { today: '2025-03-07', page: page('2024-10-20'), shown: 91, weight: 3, tip: '很久没翻到这篇了' },
  ],
  [
    'old, with photos, seen lately',
    {
      today: '2025-03-07',
      page: page('2024-10-20', photos(3)),
      shown: 10,
      weight: 4,
      tip: '有 3 张照片的回忆',
    },
  ],
  ['seen 30 days ago', { today: '2025-03-07', page: page('2025-02-20'), shown: 30, weight: 1 }],
  ['seen 31 days ago', { today: '2025-03-07', page: page('2025-02-20'), shown: 31, weight: 3 }],
  [
    'a long text',
    {
      today: '2025-03-07',
      page: page('2025-02-20', { content: '很长很长' }),
      others: [page('2025-02-21')],
      weight: 8,
      tip: '那天你写了很多',
    },
  ],
])('%s', (_name, { today, page, shown, others = [], weight, tip }) => {
  const now = new Date(`${today}T09:00:00`);
  const lastShown = shown === undefined ? {} : { [page.id]: now.getTime() - shown * DAY - MINUTE };
  const context = buildWeightContext([page, ...others], lastShown, now);
  expect(calcMemoryWeight(page, context)).toEqual({ id: page.id, weight, tip: tip ? { label: tip } : null });
});

test('the draw follows the weights, and brings the same page again only when there is no other', () => {
  const now = new Date('2025-03-07T09:00:00');
  // Weights 13 and 5.
  const pages = [page('2022-03-07'), page('2025-03-05')];
  const context = buildWeightContext(pages, {}, now);
  const draw = (random: number, except?: string, from = pages) =>
    pickWeightedRandom(from, context, except, () => random)?.id;
  expect([0, 0.72, 0.73, 0.999].map((random) => draw(random))).toEqual([
    '2022-03-07',
    '2022-03-07',
    '2025-03-05',
    '2025-03-05',
  ]);
  expect(draw(0, '2022-03-07')).toBe('2025-03-05');
  expect(draw(0, '2022-03-07', pages.slice(0, 1))).toBe('2022-03-07');
  expect(draw(0, undefined, [])).toBeUndefined();
});
