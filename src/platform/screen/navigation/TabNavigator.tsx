// Pages side by side of which one shows. A tab is built when it first comes to the front, and kept from then on.
import { observer } from 'mobx-react-lite';
import { useState, type ComponentType, type ReactNode } from 'react';
import type { RouteName } from './Route.ts';
import { SceneView, useRouteNavigator } from './SceneView.tsx';
import type { AnyScreen, ScreenProps } from './ScreenTable.ts';
import css from './TabNavigator.module.css';

export interface Tabs<Routes> {
  /** The tabs' pages; they fill the room that a row or column leaves them. */
  pages: ReactNode;
  names: readonly RouteName<Routes>[];
  /** Of the tab in front. */
  index: number;
  select: (name: RouteName<Routes>) => void;
}

interface TabNavigatorProps<Routes> {
  /** Components only: tabs have no transition. */
  screens: { readonly [Name in RouteName<Routes>]: ComponentType<ScreenProps<Routes, Name>> };
  initial: RouteName<Routes>;
  /** Puts the pages and a bar of the caller's together. */
  children: (tabs: Tabs<Routes>) => ReactNode;
}

export const TabNavigator = observer(function TabNavigator<Routes>(props: TabNavigatorProps<Routes>) {
  const { screens, initial, children } = props;
  const names = Object.keys(screens) as RouteName<Routes>[];
  const navigator = useRouteNavigator({
    kind: 'tabs',
    names,
    start: names.map((name) => ({ name })),
    startIndex: names.indexOf(initial),
  });
  const { front } = navigator;
  const [built, setBuilt] = useState<ReadonlySet<string>>(new Set([front.key]));
  if (!built.has(front.key)) setBuilt(new Set([...built, front.key]));

  const pages = navigator.state.routes
    .filter(({ key }) => built.has(key))
    .map((route) => (
      <div key={route.key} className={css.tab} inert={route !== front}>
        <SceneView
          navigator={navigator}
          route={route}
          component={screens[route.name as RouteName<Routes>] as AnyScreen}
        />
      </div>
    ));
  return children({
    pages: <div className={css.tabs}>{pages}</div>,
    names,
    index: navigator.state.index,
    select: (name) => navigator.dispatch({ type: 'NAVIGATE', target: { name } }),
  });
});
