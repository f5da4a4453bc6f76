// The icons of the tabs and of the search beside them, drawn in one colour.
import type { ReactNode } from 'react';
import type { TabRoutes } from './RootRoutes.ts';

type TabGlyphName = 'home' | 'week' | 'month' | 'mine' | 'search';

export const ROUTE_TAB_ICON: Readonly<Record<keyof TabRoutes, TabGlyphName>> = {
  Home: 'home',
  Week: 'week',
  Month: 'month',
  Mine: 'mine',
};

const BACK_CARDS = (
  <>
    <rect x="6" y="1.3" width="11.5" height="1.2" rx=".6" />
    <rect x="4.1" y="3.7" width="15.2" height="1.2" rx=".6" />
  </>
);
const PERSON = (
  <>
    <ellipse cx="11.9" cy="7.4" rx="3.75" ry="3.95" />
    <path d="M3.5 20c0-3.5 3.7-5.8 8.35-5.8S20.2 16.5 20.2 20c0 .8-.6 1.4-1.4 1.4H4.9c-.8 0-1.4-.6-1.4-1.4Z" />
  </>
);

const lines = (width: number, shapes: ReactNode, fill = 'none') => (
  <g fill={fill} stroke="currentColor" strokeWidth={width}>
    {shapes}
  </g>
);

const PICTURES: Record<TabGlyphName, { usual: ReactNode; focused?: ReactNode }> = {
  home: {
    usual: (
      <>
        {BACK_CARDS}
        {lines(1.5, <rect x="2.95" y="7.15" width="17.5" height="13.5" rx="3.4" />)}
      </>
    ),
    focused: (
      <>
        {BACK_CARDS}
        <rect x="2.2" y="6.4" width="19" height="15" rx="4.1" />
      </>
    ),
  },
  week: {
    usual: lines(
      1.4,
      <>
        <rect x="3.3" y="3.6" width="7" height="7.1" rx="1.9" />
        <rect x="13.3" y="3.6" width="7.1" height="7.1" rx="1.9" />
        <rect x="3.3" y="13.7" width="7" height="7" rx="1.9" />
        <rect x="13.3" y="13.7" width="7.1" height="7" rx="1.9" />
      </>,
    ),
    focused: (
      <>
        <rect x="2.6" y="2.9" width="8.4" height="8.5" rx="2.5" />
        <rect x="12.6" y="2.9" width="8.5" height="8.5" rx="2.5" />
        <rect x="2.6" y="13" width="8.4" height="8.4" rx="2.5" />
        <rect x="12.6" y="13" width="8.5" height="8.4" rx="2.5" />
      </>
    ),
  },
  month: {
    usual: (
      <>
        <path d="M2.4 7.8v-.2a4.1 4.1 0 0 1 4.1-4.1H17a4.1 4.1 0 0 1 4.1 4.1v.2z" />
        {lines(1.5, <path d="M3.15 7v9.7a3.35 3.35 0 0 0 3.35 3.35H17a3.35 3.35 0 0 0 3.35-3.35V7" />)}
        <circle cx="7.4" cy="13.6" r="1.36" />
        <circle cx="11.7" cy="13.6" r="1.36" />
        <circle cx="16.1" cy="13.6" r="1.36" />
      </>
    ),
  },
  mine: { usual: lines(1.6, PERSON), focused: lines(1.6, PERSON, 'currentColor') },
  search: {
    usual: lines(
      1.8,
      <>
        <circle cx="11" cy="11" r="6.1" />
        <path strokeLinecap="round" d="m15.6 15.6 4.4 4.4" />
      </>,
    ),
  },
};

interface TabBarGlyphProps {
  name: TabGlyphName;
  /** Layout pixels. */
  size: number;
  /** The colour of the text around it, unless given. */
  color?: string;
  focused?: boolean;
}

export function TabBarGlyph({ name, size, color, focused = false }: TabBarGlyphProps) {
  const { usual, focused: filled = usual } = PICTURES[name];
  return (
    <svg viewBox="0 0 24 24" width={size} height={size} color={color} fill="currentColor" aria-hidden>
      {focused ? filled : usual}
    </svg>
  );
}
