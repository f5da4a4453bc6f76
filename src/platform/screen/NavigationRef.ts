// The main navigator for code outside screens. Until it is attached nothing can be opened.
import type { NavigationAction } from './navigationAction.ts';
import { NavigationCommands } from './NavigationCommands.ts';
import type { NavigationTree, RouteNavigator } from './RouteNavigator.ts';
import type { RouteName, RouteOf, TargetOf } from './RouteTable.ts';

export class NavigationRef<Routes> extends NavigationCommands<Routes> {
  #root: RouteNavigator | null = null;

  /** Gives back the function that detaches it. */
  readonly attach = (root: RouteNavigator): (() => void) => {
    this.#root = root;
    return () => {
      if (this.#root === root) this.#root = null;
    };
  };

  readonly isReady = (): boolean => this.#root !== null;

  /** Speaks from the page in which the user is. */
  readonly dispatch = (action: NavigationAction): void => {
    if (this.#root) this.#root.deepest.dispatch(action);
    else console.warn(`Navigation is not ready: ${action.type} was dropped.`);
  };

  readonly canGoBack = (): boolean => this.#root?.deepest.canGoBack ?? false;

  readonly goBack = (): void => this.dispatch({ type: 'GO_BACK' });

  /** Puts these pages in place of all that the main navigator holds. */
  readonly reset = (targets: readonly TargetOf<Routes>[]): void =>
    this.#root?.dispatch({ type: 'RESET', targets });

  /** The page in which the user is, be it in a tab. */
  readonly getCurrentRoute = (): RouteOf<Routes, RouteName<Routes>> | undefined =>
    this.#root?.deepest.front as RouteOf<Routes, RouteName<Routes>> | undefined;

  readonly getRootState = (): NavigationTree | undefined => this.#root?.tree;
}
