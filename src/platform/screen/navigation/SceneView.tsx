// One page of a navigator, and how what stands in it finds that navigator.
import { createContext, memo, useContext, useEffect, useMemo, useState } from 'react';
import { ScreenNavigation } from './NavigationCommands.ts';
import type { Route } from './Route.ts';
import { type NavigatorOptions, RouteNavigator } from './RouteNavigator.ts';
import type { AnyScreen, ScreenProps } from './ScreenTable.ts';

interface SceneViewProps {
  navigator: RouteNavigator;
  route: Route;
  component: AnyScreen;
}

/** The component of the route renders again only when its parameters change. */
export const SceneView = memo(function SceneView({ navigator, route, component: Component }: SceneViewProps) {
  const navigation = useMemo(
    () => new ScreenNavigation<unknown>(navigator, route.key),
    [navigator, route.key],
  );
  const scene = useMemo(() => ({ navigator, route, navigation }), [navigator, route, navigation]);
  return (
    <SceneContext value={scene}>
      <Component navigation={navigation} route={route as ScreenProps<unknown>['route']} />
    </SceneContext>
  );
});

/** Where a component is: in the page of which route, held by which navigator. */
interface Scene {
  navigator: RouteNavigator;
  route: Route;
  navigation: ScreenNavigation<unknown>;
}

const SceneContext = createContext<Scene | null>(null);

/** null outside every screen. */
export const useSceneAround = (): Scene | null => useContext(SceneContext);

export function useScene(): Scene {
  const scene = useSceneAround();
  if (!scene) throw new Error('This hook works only inside a screen.');
  return scene;
}

interface Options extends Omit<NavigatorOptions, 'parent'> {
  isIndependent?: boolean;
}

/** The navigator of a component that holds pages, as a part of the tree around it or as a tree of its own. */
export function useRouteNavigator({ isIndependent, ...options }: Options): RouteNavigator {
  const scene = useSceneAround();
  const outer = isIndependent ? null : scene;
  const [navigator] = useState(
    () =>
      new RouteNavigator({
        ...options,
        parent: outer ? { navigator: outer.navigator, routeKey: outer.route.key } : undefined,
      }),
  );
  const outerNavigator = outer?.navigator;
  const outerKey = outer?.route.key;
  useEffect(
    () => (outerNavigator && outerKey ? outerNavigator.adopt(outerKey, navigator) : undefined),
    [outerNavigator, outerKey, navigator],
  );
  return navigator;
}
