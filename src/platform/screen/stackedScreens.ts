// Which screens a stack draws: its pages and those that are still on their way out.
import type { Route } from './Route.ts';

export interface StackedScreen {
  readonly route: Route;
  /** A page that was replaced stays below the new one until that has come in. */
  readonly phase: 'entering' | 'resting' | 'leaving' | 'replaced';
}

/**
 * The screens keep their order and so their place in the document; a moved element would lose its scroll position.
 * Only the page that was in front leaves in sight: the others are covered.
 */
export function screensAfter(screens: readonly StackedScreen[], routes: readonly Route[]): StackedScreen[] {
  const routeOf = new Map(routes.map((route) => [route.key, route]));
  const known = new Set(screens.map(({ route }) => route.key));
  const front = screens.findLast(({ phase }) => phase === 'entering' || phase === 'resting');
  const isReplaced = !known.has(routes.at(-1)!.key);
  const kept = screens.flatMap((screen): StackedScreen[] => {
    const route = routeOf.get(screen.route.key);
    if (route) return [{ ...screen, route }];
    if (screen.phase === 'leaving' || screen.phase === 'replaced') return [screen];
    return screen === front ? [{ ...screen, phase: isReplaced ? 'replaced' : 'leaving' }] : [];
  });
  const added = routes
    .filter(({ key }) => !known.has(key))
    .map((route): StackedScreen => ({ route, phase: route === routes.at(-1) ? 'entering' : 'resting' }));
  return [...kept, ...added];
}

/** A screen has come in, or gone out. */
export function screensSettled(screens: readonly StackedScreen[], key: string): StackedScreen[] {
  const settled = screens.find(({ route }) => route.key === key);
  if (settled?.phase === 'leaving') return screens.filter((screen) => screen !== settled);
  return screens
    .filter(({ phase }) => phase !== 'replaced')
    .map((screen) => (screen === settled ? { ...screen, phase: 'resting' } : screen));
}
