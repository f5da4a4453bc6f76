// The main navigator, for code that is no screen.
import { port } from '#platform/port.ts';

export interface NavigationRoute {
  name: string;
  params?: object;
}

export interface NavigationAction {
  type: string;
  payload?: object;
}

export const navigation = port<{
  /** False until the navigator is on the screen; the other calls need it there. */
  isReady(): boolean;
  navigate(route: string, params?: object): void;
  goBack(): void;
  /** Performs the action as if a screen of the main stack had asked for it. */
  dispatch(action: NavigationAction): void;
  getRootState(): { index: number; routes: NavigationRoute[] };
  getCurrentRoute(): NavigationRoute | undefined;
}>('navigation');
