// The commands that move between pages, typed by the caller's routes: `navigation` for screens, `NavigationRef` for all other
// code. They work when taken off the object, as in `onPress={navigation.goBack}`.
import type { NavigationAction } from './navigationAction.ts';
import type { RouteArguments, RouteName, RouteOf, TargetOf } from './Route.ts';
import type { NavigationTree, RouteNavigator } from './RouteNavigator.ts';

abstract class NavigationCommands<Routes> {
  /** Hands an action to the navigator; what it cannot handle goes on to the one above. */
  abstract readonly dispatch: (action: NavigationAction) => void;
  abstract readonly canGoBack: () => boolean;

  /** Opens a page, or brings a tab to the front. A second press on the same link opens nothing more. */
  readonly navigate = <Name extends RouteName<Routes>>(...target: RouteArguments<Routes, Name>): void =>
    this.#open('NAVIGATE', target);

  /** Opens a page even if the same one is in front. */
  readonly push = <Name extends RouteName<Routes>>(...target: RouteArguments<Routes, Name>): void =>
    this.#open('PUSH', target);

  readonly popToTop = (): void => this.dispatch({ type: 'POP_TO_TOP' });

  #open(type: 'NAVIGATE' | 'PUSH', [name, params]: [name: string, params?: unknown]): void {
    this.dispatch({ type, target: { name, params: params as object | undefined } });
  }
}

/** A page's way in, or out, has ended. */
interface TransitionEnd {
  readonly data: { readonly closing: boolean };
}

/** What a screen gets as `navigation`: the commands, spoken from its own page. */
export class ScreenNavigation<Routes> extends NavigationCommands<Routes> {
  readonly #navigator: RouteNavigator;
  readonly #routeKey: string;

  constructor(navigator: RouteNavigator, routeKey: string) {
    super();
    this.#navigator = navigator;
    this.#routeKey = routeKey;
  }

  readonly dispatch = (action: NavigationAction): void => this.#navigator.dispatch(action);

  readonly canGoBack = (): boolean => this.#navigator.canGoBack;

  /** Closes this page, wherever it is; a page that has gone already closes no other. */
  readonly goBack = (): void => this.dispatch({ type: 'GO_BACK', source: this.#routeKey });

  /** This page goes on with other parameters, as if it had been opened with them. */
  readonly setParams = (params: object): void => this.#navigator.setParams(this.#routeKey, params);

  /** Takes this page from below the one in front, which then leads back to another. */
  readonly dropOut = (): void => this.#navigator.dropOut(this.#routeKey);

  readonly isFocused = (): boolean => this.#navigator.isFocused(this.#routeKey);

  /** A page whose code came late hears at once that it has come in. Gives back the function that ends the listening. */
  readonly addListener = (_type: 'transitionEnd', listener: (event: TransitionEnd) => void): (() => void) => {
    if (this.#navigator.hasArrived(this.#routeKey)) listener({ data: { closing: false } });
    return this.#navigator.onTransitionEnd((routeKey, closing) => {
      if (routeKey === this.#routeKey) listener({ data: { closing } });
    });
  };
}

/** The main navigator for code outside screens. Until it is attached nothing can be opened. */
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
    else console.warn(`导航尚未就绪，已忽略 ${action.type}`);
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
