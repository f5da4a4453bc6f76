// One page of a navigator: the component of its route, which renders again only when its parameters change.
import { memo, Suspense, useMemo } from 'react';
import type { Route } from './Route.ts';
import type { RouteNavigator } from './RouteNavigator.ts';
import { SceneContext } from './SceneContext.ts';
import { ScreenNavigation } from './ScreenNavigation.ts';
import type { AnyScreen, ScreenProps } from './ScreenTable.ts';

interface SceneViewProps {
  navigator: RouteNavigator;
  route: Route;
  component: AnyScreen;
}

export const SceneView = memo(function SceneView({ navigator, route, component: Component }: SceneViewProps) {
  const navigation = useMemo(
    () => new ScreenNavigation<unknown>(navigator, route.key),
    [navigator, route.key],
  );
  const scene = useMemo(() => ({ navigator, route, navigation }), [navigator, route, navigation]);
  return (
    <SceneContext value={scene}>
      {/* A screen that is loaded on demand leaves the others as they are. */}
      <Suspense fallback={null}>
        <Component navigation={navigation} route={route as ScreenProps<unknown>['route']} />
      </Suspense>
    </SceneContext>
  );
});
