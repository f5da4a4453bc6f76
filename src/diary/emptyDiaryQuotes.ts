// What stands where a day has nothing written yet.

const EMPTY_DIARY_QUOTES = [
  '今天，可以从这里开始',
  '这一页，留给现在的你',
  '生活正在发生',
  '你还在往前走',
  '这一刻，很真实',
  '此刻安静，等你书写',
  '时间会记得这一切',
  '今天，也值得被对待',
  '这一页，不必完美',
  '此刻的宁静，也值得记住',
  '写下的，都会留下痕迹',
  '这一刻，是属于你的',
  '平淡也是一种幸福',
  '慢慢来，一切都在展开',
  '这一页，为你而在',
  '你走到这里，本身就很重要',
  '时间会把它们串起来',
  '这一刻，没有被忽略',
  '有些日子，适合发呆',
  '今日份的小确幸，藏在心里',
] as const;

/** The same one until the next start of the app. */
export const CURRENT_EMPTY_DIARY_QUOTE =
  EMPTY_DIARY_QUOTES[Math.floor(Math.random() * EMPTY_DIARY_QUOTES.length)]!;
