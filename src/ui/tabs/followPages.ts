// Where the default tab bar's mark stands while the pages move, and how far the bar is scrolled.

/** A tab in the row of tabs, in layout pixels. */
interface TabFrame {
  left: number;
  width: number;
}

const centre = ({ left, width }: TabFrame) => left + width / 2;

/** `ratio` is the position in pages. The tab that the pages pass stands in the middle of the bar, as far as it can. */
export function followPages(
  ratio: number,
  tabs: readonly TabFrame[],
  barWidth: number,
  underlineWidth = 16,
): { underline: number; scroll: number } {
  // Pages that come back fast swing a little past the first one.
  const position = Math.max(0, ratio);
  const passed = Math.min(Math.floor(position), tabs.length - 1);
  const from = centre(tabs[passed]!);
  const next = tabs[passed + 1];
  const middle = next ? from + (centre(next) - from) * (position - passed) : from;
  return { underline: middle - underlineWidth / 2, scroll: Math.max(0, middle - barWidth / 2) };
}
