/*
 * Passes raw answers of a language model to readReview: each in the first table must give the
 * review beside it, each in the second null.
 */
import { expect, test } from 'vitest';
import { readReview } from './readReview.ts';

const whole = { opening: '开场', body: '正文', closing: '结尾', highlights: ['一'], mood: '稳' };
const json = JSON.stringify(whole);

test.each([
  ['alone', json, whole],
  ['in a code fence', `\`\`\`json\n${json}\n\`\`\``, whole],
  ['after a draft', `<think>{"body": "草稿"} {</think>好的：${json}`, whole],
  ['with braces in a text', '{"body": "写了 {a}"}', { body: '写了 {a}' }],
  [
    'in part',
    '{"body": "正文", "mood": 3, "highlights": [1, "一"]}',
    { body: '正文', mood: '', highlights: ['一'] },
  ],
  [
    'too long, with an emoji at the cut',
    `{"body": "${'长'.repeat(599)}😀长"}`,
    { body: `${'长'.repeat(599)}…` },
  ],
])('a review %s', (_, answer, review) => {
  expect(readReview(answer)).toMatchObject(review);
});

// A blank body is trimmed to nothing and refused; the last case has lost its closing brace, so no
// object is found.
test.each(['', '好的', '{', '{"body": " "}', json.slice(0, -9)])('no review: %s', (answer) => {
  expect(readReview(answer)).toBeNull();
});
