// The pages of a list, in the order of their tabs.
import { useState } from 'react';

/** Keys that are no sub-list's id. */
export const TASKCATEGORY_ALL = '全部';
export const UNCATEGORIZED = '未分类';
/** Its tab adds a sub-list. */
export const ADD_BUTTON = 'ADD_BUTTON';

export interface SubListRoute {
  key: string;
  title: string;
}

export const makeRoutes = (subLists: readonly { _id: string; title: string }[]): SubListRoute[] => [
  { key: TASKCATEGORY_ALL, title: TASKCATEGORY_ALL },
  { key: UNCATEGORIZED, title: UNCATEGORIZED },
  ...subLists.map(({ _id, title }) => ({ key: _id, title })),
  { key: ADD_BUTTON, title: ADD_BUTTON },
];

interface ShownRoute {
  index: number;
  select: (index: number) => void;
  /** Turns to the route with that key as soon as there is one. */
  selectNew: (key: string) => void;
}

/** Which of the pages is in view. It stays in view while others come and go; if it goes itself, the one in its place follows. */
export function useShownRoute(routes: readonly SubListRoute[]): ShownRoute {
  const [shown, setShown] = useState({ key: TASKCATEGORY_ALL, index: 0 });
  const [awaited, setAwaited] = useState<string | null>(null);
  const placeOf = (key: string | null) => routes.findIndex((route) => route.key === key);

  const select = (index: number) => setShown({ key: routes[index]!.key, index });
  const arrived = placeOf(awaited);
  const place = arrived >= 0 ? arrived : placeOf(shown.key);
  // The last page is no sub-list.
  const index = place >= 0 ? place : Math.min(shown.index, routes.length - 2);
  if (arrived >= 0) setAwaited(null);
  if (routes[index]!.key !== shown.key || index !== shown.index) select(index);
  return { index, select, selectNew: setAwaited };
}
