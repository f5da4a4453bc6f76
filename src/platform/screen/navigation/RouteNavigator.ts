// One stack or one set of tabs: which routes it holds and which is in front. Navigators inside its pages hang below it,
// and an action that one cannot handle goes to the one above. A navigator without a parent is a tree of its own.
import { makeAutoObservable, observableRef, observableShallow } from 'mobx';
import { actOnStack, actOnTabs, type NavigationAction, type NavigationState } from './navigationAction.ts';
import { makeRoute, type Route, type RouteTarget } from './Route.ts';

export interface NavigatorOptions {
  kind: 'stack' | 'tabs';
  /** The routes that it can show. */
  names: readonly string[];
  /** A stack's pages from the lowest to the one in front, or all tabs. */
  start: readonly RouteTarget[];
  /** The tab that is in front at first. */
  startIndex?: number;
  parent?: { navigator: RouteNavigator; routeKey: string };
}

/** The routes of a navigator with those inside its pages. */
export interface NavigationTree extends Omit<NavigationState, 'routes'> {
  readonly routes: readonly (Route & { state?: NavigationTree })[];
}

/** A page inside another that wants to close, but is the lowest of its own navigator, closes the outer one. */
function asSpokenFrom(routeKey: string, action: NavigationAction): NavigationAction {
  return action.type === 'GO_BACK' && action.source ? { ...action, source: routeKey } : action;
}

export class RouteNavigator {
  readonly options: NavigatorOptions;
  state: NavigationState;
  /** By the key of the route whose page holds them. */
  readonly children = new Map<string, RouteNavigator>();
  #onUnhandled: ((action: NavigationAction) => void) | undefined;
  #transitionListeners = new Set<(routeKey: string, closing: boolean) => void>();
  readonly #arrivedPages = new Set<string>();

  constructor(options: NavigatorOptions) {
    this.options = options;
    const routes = options.start.map(makeRoute);
    this.state = { routes, index: options.startIndex ?? routes.length - 1 };
    makeAutoObservable(this, { options: false, state: observableRef, children: observableShallow });
  }

  get front(): Route {
    return this.state.routes[this.state.index]!;
  }

  /** The navigator in whose page the user is. */
  get deepest(): RouteNavigator {
    return this.children.get(this.front.key)?.deepest ?? this;
  }

  get tree(): NavigationTree {
    const routes = this.state.routes.map((route) => ({
      ...route,
      state: this.children.get(route.key)?.tree,
    }));
    return { ...this.state, routes };
  }

  get canGoBack(): boolean {
    const { kind, parent } = this.options;
    return (kind === 'stack' && this.state.index > 0) || (parent?.navigator.canGoBack ?? false);
  }

  isFocused(routeKey: string): boolean {
    const { parent } = this.options;
    return this.front.key === routeKey && (!parent || parent.navigator.isFocused(parent.routeKey));
  }

  dispatch(action: NavigationAction): void {
    const { kind, names, parent } = this.options;
    const next = kind === 'stack' ? actOnStack(this.state, action, names) : actOnTabs(this.state, action);
    if (next) this.state = next;
    else if (action.type === 'NAVIGATE' && this.holds(action.target.name)) this.navigateInside(action);
    else if (parent) parent.navigator.dispatch(asSpokenFrom(parent.routeKey, action));
    else this.#onUnhandled?.(action);
  }

  setParams(routeKey: string, params: object): void {
    const routes = this.state.routes.map((route) => (route.key === routeKey ? { ...route, params } : route));
    this.state = { ...this.state, routes };
  }

  /** A page that is covered goes; the one in front stays. */
  dropOut(routeKey: string): void {
    const { front } = this;
    if (front.key === routeKey) return;
    const routes = this.state.routes.filter(({ key }) => key !== routeKey);
    this.state = { routes, index: routes.indexOf(front) };
  }

  /** What becomes of actions that nobody in the tree can handle. Without it they are dropped. */
  handOver(onUnhandled: ((action: NavigationAction) => void) | undefined): void {
    this.#onUnhandled = onUnhandled;
  }

  /** Gives back the function that ends the listening. */
  onTransitionEnd(listener: (routeKey: string, closing: boolean) => void): () => void {
    this.#transitionListeners.add(listener);
    return () => this.#transitionListeners.delete(listener);
  }

  /** The page has come in and rests. */
  hasArrived(routeKey: string): boolean {
    return this.#arrivedPages.has(routeKey);
  }

  reportTransitionEnd(routeKey: string, closing: boolean): void {
    if (closing) this.#arrivedPages.delete(routeKey);
    else this.#arrivedPages.add(routeKey);
    for (const listener of this.#transitionListeners) listener(routeKey, closing);
  }

  /** Gives back the function that takes the child off again. */
  adopt(routeKey: string, child: RouteNavigator): () => void {
    this.children.set(routeKey, child);
    return () => this.release(routeKey, child);
  }

  private release(routeKey: string, child: RouteNavigator): void {
    if (this.children.get(routeKey) === child) this.children.delete(routeKey);
  }

  private holds(name: string): boolean {
    return this.options.names.includes(name) || this.children.values().some((child) => child.holds(name));
  }

  /** The route belongs to a page further down, such as a tab below the pages that cover it. */
  private navigateInside(action: NavigationAction & { type: 'NAVIGATE' }): void {
    const index = this.state.routes.findLastIndex(({ key }) =>
      this.children.get(key)?.holds(action.target.name),
    );
    const child = this.children.get(this.state.routes[index]!.key)!;
    const { routes } = this.state;
    this.state = { routes: this.options.kind === 'stack' ? routes.slice(0, index + 1) : routes, index };
    child.dispatch(action);
  }
}
