// Where a component is: in the page of which route, held by which navigator.
import { createContext, useContext } from 'react';
import type { Route } from './Route.ts';
import type { RouteNavigator } from './RouteNavigator.ts';
import type { ScreenNavigation } from './ScreenNavigation.ts';

interface Scene {
  navigator: RouteNavigator;
  route: Route;
  navigation: ScreenNavigation<unknown>;
}

export const SceneContext = createContext<Scene | null>(null);

export function useScene(): Scene {
  const scene = useContext(SceneContext);
  if (!scene) throw new Error('This hook works only inside a screen.');
  return scene;
}
