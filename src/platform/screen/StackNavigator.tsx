// A stack of pages that the caller's table names. "Back" closes them one by one, down to the lowest.
import { observer } from 'mobx-react-lite';
import { useEffect, useLayoutEffect } from 'react';
import type { NavigationAction } from './navigationAction.ts';
import type { NavigationRef } from './NavigationRef.ts';
import type { Route } from './Route.ts';
import type { RouteNavigator } from './RouteNavigator.ts';
import type { TargetOf } from './RouteTable.ts';
import { SceneView } from './SceneView.tsx';
import { screenEntry, type ScreenTable } from './ScreenTable.ts';
import { StackView, type Transition } from './StackView.tsx';
import { useLayer } from './useLayer.ts';
import { useRouteNavigator } from './useRouteNavigator.ts';

interface StackNavigatorProps<Routes> {
  screens: ScreenTable<Routes>;
  /** The pages at the start, the one in front last. */
  start: readonly TargetOf<Routes>[];
  /** For pages that name none of their own. */
  transition?: Transition;
  /** Lets code outside the screens navigate here while the stack is mounted. */
  navigationRef?: NavigationRef<Routes>;
  /** A tree of its own: nothing goes on to the navigator around it. */
  isIndependent?: boolean;
  /** Gets the actions that no navigator of the tree can handle. */
  onUnhandled?: (action: NavigationAction) => void;
}

export const StackNavigator = observer(function StackNavigator<Routes>(props: StackNavigatorProps<Routes>) {
  const { screens, start, transition = 'slide', navigationRef, isIndependent, onUnhandled } = props;
  const navigator = useRouteNavigator({ kind: 'stack', names: Object.keys(screens), start, isIndependent });
  useLayoutEffect(() => navigator.handOver(onUnhandled));
  useEffect(() => navigationRef?.attach(navigator), [navigationRef, navigator]);

  const { routes } = navigator.state;
  const entryOf = ({ name }: Route) => screenEntry(screens, name, transition);
  return (
    <>
      {routes.slice(1).map((route) => (
        <BackLayer key={route.key} navigator={navigator} route={route} />
      ))}
      <StackView
        routes={routes}
        renderRoute={(route) => (
          <SceneView navigator={navigator} route={route} component={entryOf(route).component} />
        )}
        transitionOf={(route) => entryOf(route).transition}
        onTransitionEnd={(route, closing) => navigator.reportTransitionEnd(route.key, closing)}
      />
    </>
  );
});

function BackLayer({ navigator, route }: { navigator: RouteNavigator; route: Route }) {
  useLayer(true, () => navigator.dispatch({ type: 'GO_BACK', source: route.key }));
  return null;
}
