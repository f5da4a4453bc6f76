// The main navigator, for code that is no screen.
import { port } from '#platform/port.ts';
import type { NavigationAction } from '#platform/screen/navigationAction.ts';
import type { Route } from '#platform/screen/Route.ts';
import type { NavigationTree } from '#platform/screen/RouteNavigator.ts';

export const navigation = port<{
  /** False until the navigator is on the screen; what is asked of it before is dropped. */
  isReady(): boolean;
  navigate(route: string, params?: object): void;
  goBack(): void;
  /** Performs the action as if the page in which the user is had asked for it. */
  dispatch(action: NavigationAction): void;
  getRootState(): NavigationTree | undefined;
  getCurrentRoute(): Route | undefined;
}>('navigation');
