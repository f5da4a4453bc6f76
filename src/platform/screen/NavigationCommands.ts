// The commands that move between pages, typed by the caller's routes. They work when taken off the object, as in
// `onPress={navigation.goBack}`.
import type { NavigationAction } from './navigationAction.ts';
import type { RouteArguments, RouteName } from './RouteTable.ts';

export abstract class NavigationCommands<Routes> {
  /** Hands an action to the navigator; what it cannot handle goes on to the one above. */
  abstract readonly dispatch: (action: NavigationAction) => void;
  abstract readonly canGoBack: () => boolean;

  /** Opens a page, or brings a tab to the front. A second press on the same link opens nothing more. */
  readonly navigate = <Name extends RouteName<Routes>>(...target: RouteArguments<Routes, Name>): void =>
    this.#open('NAVIGATE', target);

  /** Opens a page even if the same one is in front. */
  readonly push = <Name extends RouteName<Routes>>(...target: RouteArguments<Routes, Name>): void =>
    this.#open('PUSH', target);

  readonly replace = <Name extends RouteName<Routes>>(...target: RouteArguments<Routes, Name>): void =>
    this.#open('REPLACE', target);

  readonly pop = (count = 1): void => this.dispatch({ type: 'POP', count });

  readonly popToTop = (): void => this.dispatch({ type: 'POP_TO_TOP' });

  #open(type: 'NAVIGATE' | 'PUSH' | 'REPLACE', [name, params]: [name: string, params?: unknown]): void {
    this.dispatch({ type, target: { name, params: params as object | undefined } });
  }
}
