// What a screen gets as `navigation`: the commands, spoken from its own page.
import type { NavigationAction } from './navigationAction.ts';
import { NavigationCommands } from './NavigationCommands.ts';
import type { RouteNavigator } from './RouteNavigator.ts';

/** A page's way in, or out, has ended. */
interface TransitionEnd {
  readonly data: { readonly closing: boolean };
}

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

  readonly isFocused = (): boolean => this.#navigator.isFocused(this.#routeKey);

  /** Gives back the function that ends the listening. */
  readonly addListener = (_type: 'transitionEnd', listener: (event: TransitionEnd) => void): (() => void) =>
    this.#navigator.onTransitionEnd((routeKey, closing) => {
      if (routeKey === this.#routeKey) listener({ data: { closing } });
    });
}
