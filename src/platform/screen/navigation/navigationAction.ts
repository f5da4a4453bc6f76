// What can be asked of a stack or of tabs, and what each makes of it. Nothing here draws or remembers.
import { compareStructural } from 'mobx';
import { makeRoute, type Route, type RouteTarget } from './Route.ts';

export type NavigationAction =
  /** Opens a page, unless the same one with the same parameters is in front; in tabs, brings a tab to the front. */
  | { type: 'NAVIGATE'; target: RouteTarget }
  /** Opens a page, come what may. */
  | { type: 'PUSH'; target: RouteTarget }
  /** `source`: the key of the page that wants to close. If it has gone already, nothing else closes in its place. */
  | { type: 'GO_BACK'; source?: string }
  | { type: 'POP_TO_TOP' }
  /** From the lowest page to the one in front. */
  | { type: 'RESET'; targets: readonly RouteTarget[] };

export interface NavigationState {
  readonly routes: readonly Route[];
  /** Of the route in front. */
  readonly index: number;
}

function withLastInFront(routes: readonly Route[]): NavigationState {
  return { routes, index: routes.length - 1 };
}

/** null: not a matter for this stack, so whoever holds it is asked. */
export function actOnStack(
  state: NavigationState,
  action: NavigationAction,
  names: readonly string[],
): NavigationState | null {
  const { routes } = state;
  const front = routes.at(-1)!;
  if ('target' in action && !names.includes(action.target.name)) return null;
  switch (action.type) {
    case 'NAVIGATE': {
      const { name, params } = action.target;
      const isInFront = front.name === name && compareStructural(front.params, params);
      return isInFront ? state : withLastInFront([...routes, makeRoute(action.target)]);
    }
    case 'PUSH':
      return withLastInFront([...routes, makeRoute(action.target)]);
    case 'GO_BACK': {
      const leaving = action.source ?? front.key;
      const isLowest = routes[0]!.key === leaving;
      return isLowest ? null : withLastInFront(routes.filter(({ key }) => key !== leaving));
    }
    case 'POP_TO_TOP':
      return routes.length === 1 ? null : withLastInFront(routes.slice(0, 1));
    default:
      return withLastInFront(action.targets.map(makeRoute));
  }
}

/** Tabs only come to the front; everything else is a matter for whoever holds them. */
export function actOnTabs(state: NavigationState, action: NavigationAction): NavigationState | null {
  if (action.type !== 'NAVIGATE') return null;
  const index = state.routes.findIndex(({ name }) => name === action.target.name);
  return index < 0 ? null : { ...state, index };
}
