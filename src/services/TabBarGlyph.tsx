// The icons of the tabs and of the search beside them, drawn in one colour.
import type { TabRoutes } from './RootRoutes.ts';

type TabGlyphName = 'home' | 'week' | 'month' | 'mine' | 'search';

/**
 * `satisfies` demands an icon for each tab route, while `as const` keeps the exact names, so a
 * lookup gives a name that `PICTURES` is sure to have.
 */
export const ROUTE_TAB_ICON = {
  Home: 'home',
  Week: 'week',
  Month: 'month',
  Mine: 'mine',
} as const satisfies Record<keyof TabRoutes, TabGlyphName>;

/**
 * Either path may be missing, and is then not drawn. The width matters only together with
 * `stroked`.
 */
interface Picture {
  filled?: string;
  stroked?: string;
  strokeWidth?: number;
}

/** Paths of shapes. */
const box = (x: number, y: number, width: number, height: number, radius: number): string => {
  // The straight stretches left between the corners: a box 19 wide and 15 high with radius 4.1
  // leaves 10.8 and 6.8. A radius above half a side would make them negative and turn the outline
  // back over itself.
  const [across, down] = [width - 2 * radius, height - 2 * radius];
  // A quarter circle, relative to where the pen stands. The path runs clockwise from the top edge,
  // and the signs of `dx` and `dy` choose which corner is rounded.
  const corner = (dx: number, dy: number) => `a${radius} ${radius} 0 0 1 ${dx} ${dy}`;
  return [
    `M${x + radius} ${y}h${across}${corner(radius, radius)}v${down}${corner(-radius, radius)}`,
    `h${-across}${corner(-radius, -radius)}v${-down}${corner(radius, -radius)}z`,
  ].join('');
};
/**
 * `width` and `height` are radii, not full sizes: x 7.4 with 1.36 reaches from 6.04 to 8.76. It
 * takes two half arcs, because an arc that ends where it began draws nothing.
 */
const oval = (x: number, y: number, width: number, height = width): string =>
  `M${x - width} ${y}a${width} ${height} 0 1 0 ${2 * width} 0a${width} ${height} 0 1 0 ${-2 * width} 0z`;

/**
 * With a radius of half the height, 0.6 of 1.2, no straight side is left and both bars have fully
 * round ends.
 */
const BACK_CARDS = box(6, 1.3, 11.5, 1.2, 0.6) + box(4.1, 3.7, 15.2, 1.2, 0.6);
const PERSON =
  oval(11.9, 7.4, 3.75, 3.95) +
  'M3.5 20c0-3.5 3.7-5.8 8.35-5.8S20.2 16.5 20.2 20c0 .8-.6 1.4-1.4 1.4H4.9c-.8 0-1.4-.6-1.4-1.4Z';

/**
 * Coordinates are in the 24 by 24 view box that both drawing functions use. A tab without
 * `focused` looks the same in both states.
 */
const PICTURES: Record<TabGlyphName, { usual: Picture; focused?: Picture }> = {
  home: {
    usual: { filled: BACK_CARDS, stroked: box(2.95, 7.15, 17.5, 13.5, 3.4), strokeWidth: 1.5 },
    focused: { filled: BACK_CARDS + box(2.2, 6.4, 19, 15, 4.1) },
  },
  week: {
    usual: {
      stroked:
        box(3.3, 3.6, 7, 7.1, 1.9) +
        box(13.3, 3.6, 7.1, 7.1, 1.9) +
        box(3.3, 13.7, 7, 7, 1.9) +
        box(13.3, 13.7, 7.1, 7, 1.9),
      strokeWidth: 1.4,
    },
    focused: {
      filled:
        box(2.6, 2.9, 8.4, 8.5, 2.5) +
        box(12.6, 2.9, 8.5, 8.5, 2.5) +
        box(2.6, 13, 8.4, 8.4, 2.5) +
        box(12.6, 13, 8.5, 8.4, 2.5),
    },
  },
  month: {
    usual: {
      filled:
        'M2.4 7.8v-.2a4.1 4.1 0 0 1 4.1-4.1H17a4.1 4.1 0 0 1 4.1 4.1v.2z' +
        oval(7.4, 13.6, 1.36) +
        oval(11.7, 13.6, 1.36) +
        oval(16.1, 13.6, 1.36),
      stroked: 'M3.15 7v9.7a3.35 3.35 0 0 0 3.35 3.35H17a3.35 3.35 0 0 0 3.35-3.35V7',
      strokeWidth: 1.5,
    },
  },
  mine: {
    usual: { stroked: PERSON, strokeWidth: 1.6 },
    focused: { filled: PERSON, stroked: PERSON, strokeWidth: 1.6 },
  },
  search: { usual: { stroked: `${oval(11, 11, 6.1)}M15.6 15.6l4.4 4.4`, strokeWidth: 1.8 } },
};

interface TabBarGlyphProps {
  name: TabGlyphName;
  /** Layout pixels. */
  size: number;
  focused?: boolean;
}

export function TabBarGlyph({ name, size, focused = false }: TabBarGlyphProps) {
  // Month and search have no focused picture, so the default gives them the usual one.
  const { usual, focused: chosen = usual } = PICTURES[name];
  const { filled, stroked, strokeWidth } = focused ? chosen : usual;
  return (
    <svg viewBox="0 0 24 24" width={size} height={size} fill="currentColor" aria-hidden>
      {filled && <path d={filled} />}
      {stroked && (
        <path d={stroked} fill="none" stroke="currentColor" strokeWidth={strokeWidth} strokeLinecap="round" />
      )}
    </svg>
  );
}

/** The same as a mask, for a picture that changes its colour in every frame: it is one element without a drawing to repeat. */
export function tabGlyphMask(name: TabGlyphName, focused: boolean): string {
  const { usual, focused: chosen = usual } = PICTURES[name];
  // The defaults are needed because both paths are written in any case: a missing one would put
  // the word "undefined" into the markup.
  const { filled = '', stroked = '', strokeWidth = 0 } = focused ? chosen : usual;
  // A mask takes only the opacity of its picture, so any solid colour would do here. The visible
  // colour comes from the element that wears the mask.
  const line = `fill="none" stroke="#000" stroke-width="${strokeWidth}" stroke-linecap="round"`;
  const picture = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 24 24"><path d="${filled}"/><path d="${stroked}" ${line}/></svg>`;
  // Encoding is required: a bare `#` of the stroke colour would begin a URL fragment, and a bare
  // double quote would end the `url("…")` early.
  return `url("data:image/svg+xml,${encodeURIComponent(picture)}")`;
}
