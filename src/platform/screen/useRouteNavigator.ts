// The navigator of a component that holds pages, as a part of the tree around it or as a tree of its own.
import { useContext, useEffect, useState } from 'react';
import { RouteNavigator, type NavigatorOptions } from './RouteNavigator.ts';
import { SceneContext } from './SceneContext.ts';

interface Options extends Omit<NavigatorOptions, 'parent'> {
  isIndependent?: boolean;
}

export function useRouteNavigator({ isIndependent, ...options }: Options): RouteNavigator {
  const scene = useContext(SceneContext);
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
