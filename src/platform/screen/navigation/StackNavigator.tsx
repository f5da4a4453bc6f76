// A stack of pages that the caller's table names. "Back" closes them one by one, down to the lowest.
import { observer } from 'mobx-react-lite';
import { type ReactNode, useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import { moveFocus } from '#platform/screen/layers/modality.ts';
import { useLayer } from '#platform/screen/layers/layers.ts';
import { afterAnimations, beginAway } from '#platform/screen/motion/Presence.tsx';
import type { NavigationAction } from './navigationAction.ts';
import type { NavigationRef } from './NavigationCommands.ts';
import type { Route, TargetOf } from './Route.ts';
import type { RouteNavigator } from './RouteNavigator.ts';
import { SceneView, useRouteNavigator, useSceneAround } from './SceneView.tsx';
import { screenEntry, type ScreenTable, type Transition } from './ScreenTable.ts';
import css from './StackNavigator.module.css';
import { useIsFocusedNew } from './useNavigation.ts';

interface StackNavigatorProps<Routes> {
  screens: ScreenTable<Routes>;
  /** The pages at the start, the one in front last. */
  start: readonly TargetOf<Routes>[];
  /** For pages that name none of their own. */
  transition?: Transition;
  /** Lets code outside the screens navigate here while the stack is mounted. */
  navigationRef?: NavigationRef<Routes>;
  /** A tree of its own: nothing goes on to the navigator around it. */
  isIndependent?: boolean;
  /** Gets the actions that no navigator of the tree can handle. */
  onUnhandled?: (action: NavigationAction) => void;
}

export const StackNavigator = observer(function StackNavigator<Routes>(props: StackNavigatorProps<Routes>) {
  const { screens, start, transition = 'slide', navigationRef, isIndependent, onUnhandled } = props;
  const navigator = useRouteNavigator({ kind: 'stack', names: Object.keys(screens), start, isIndependent });
  useLayoutEffect(() => navigator.handOver(onUnhandled));
  useEffect(() => navigationRef?.attach(navigator), [navigationRef, navigator]);

  // The app's first page has nothing that opened it.
  const isOpened = useSceneAround() !== null;

  const { routes } = navigator.state;
  const entryOf = ({ name }: Route) => screenEntry(screens, name, transition);
  return (
    <>
      {routes.slice(1).map((route) => (
        <BackLayer key={route.key} navigator={navigator} route={route} />
      ))}
      <StackView
        routes={routes}
        isOpened={isOpened}
        renderRoute={(route) => (
          <SceneView navigator={navigator} route={route} component={entryOf(route).component} />
        )}
        transitionOf={(route) => entryOf(route).transition}
        onTransitionEnd={(route, closing) => navigator.reportTransitionEnd(route.key, closing)}
      />
    </>
  );
});

/** In a tab that isn't in front, or under a page, the stack keeps its pages: "back" is for what the user sees. */
function BackLayer({ navigator, route }: { navigator: RouteNavigator; route: Route }) {
  const close = () => navigator.dispatch({ type: 'GO_BACK', source: route.key });
  useLayer(useIsFocusedNew(), close, { isPage: true });
  return null;
}

interface StackViewProps {
  routes: readonly Route[];
  /** The pages at the start were opened too: by a press outside. */
  isOpened: boolean;
  /** Must give the same element for the same route, else every page renders with every transition. */
  renderRoute: (route: Route) => ReactNode;
  transitionOf: (route: Route) => Transition;
  onTransitionEnd?: (route: Route, closing: boolean) => void;
}

/** Draws the pages of a stack over each other. Covered pages stay as they are, scroll position included. */
function StackView({ routes, isOpened, renderRoute, transitionOf, onTransitionEnd }: StackViewProps) {
  const [drawn, setDrawn] = useState(routes);
  // The pages that are there from the start do not move in.
  const [screens, setScreens] = useState(() => screensAfter([], routes));
  const [firstKeys] = useState(() => new Set(routes.map(({ key }) => key)));
  if (drawn !== routes) {
    setDrawn(routes);
    setScreens(screensAfter(screens, routes));
  }
  const frontKey = routes.at(-1)!.key;
  const isMoving = screens.some(({ phase }) => phase !== 'resting');

  return (
    <div className={css.stack}>
      {screens.map((screen, index) => {
        const { key } = screen.route;
        const isBelowFront = screens[index + 1]?.route.key === frontKey;
        const isFirst = firstKeys.has(key) && screen.phase === 'entering';
        return (
          <Screen
            key={key}
            screen={screen}
            transition={isFirst ? 'none' : transitionOf(screen.route)}
            takesFocus={isOpened || !firstKeys.has(key)}
            isInFront={key === frontKey}
            isCovered={key !== frontKey && !(isMoving && isBelowFront) && screen.phase !== 'leaving'}
            onSettled={(closing) => {
              setScreens((current) => screensSettled(current, key));
              onTransitionEnd?.(screen.route, closing);
            }}
          >
            {renderRoute(screen.route)}
          </Screen>
        );
      })}
    </div>
  );
}

interface StackedScreenProps {
  screen: StackedScreen;
  transition: Transition;
  takesFocus: boolean;
  isInFront: boolean;
  isCovered: boolean;
  onSettled: (closing: boolean) => void;
  children: ReactNode;
}

function Screen({
  screen,
  transition,
  takesFocus,
  isInFront,
  isCovered,
  onSettled,
  children,
}: StackedScreenProps) {
  const element = useRef<HTMLDivElement>(null);
  const { phase } = screen;
  const onEnd = useEffectEvent(onSettled);
  const [opener] = useState(() => document.activeElement);
  const isOpen = phase === 'entering' || phase === 'resting';
  useLayoutEffect(
    () => (takesFocus && isOpen ? moveFocus(element.current!, opener) : undefined),
    [takesFocus, isOpen, opener],
  );
  useLayoutEffect(() => {
    if (phase === 'entering') beginAway([element.current!]);
    const isMoving = phase === 'entering' || phase === 'leaving';
    return isMoving ? afterAnimations([element.current!], () => onEnd(phase === 'leaving')) : undefined;
  }, [phase]);
  return (
    <div
      ref={element}
      className={css.screen}
      data-phase={phase}
      data-leaving={phase === 'leaving' || undefined}
      data-transition={transition}
      data-covered={isCovered || undefined}
      inert={!isInFront}
      tabIndex={-1}
    >
      {children}
    </div>
  );
}

/** Which screens a stack draws: its pages and those that are still on their way out. */
interface StackedScreen {
  readonly route: Route;
  /** A page that was replaced stays below the new one until that has come in. */
  readonly phase: 'entering' | 'resting' | 'leaving' | 'replaced';
}

/**
 * The screens keep their order and so their place in the document; a moved element would lose its scroll position.
 * Only the page that was in front leaves in sight: the others are covered.
 */
function screensAfter(screens: readonly StackedScreen[], routes: readonly Route[]): StackedScreen[] {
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
function screensSettled(screens: readonly StackedScreen[], key: string): StackedScreen[] {
  const settled = screens.find(({ route }) => route.key === key);
  if (settled?.phase === 'leaving') return screens.filter((screen) => screen !== settled);
  return screens
    .filter(({ phase }) => phase !== 'replaced')
    .map((screen) => (screen === settled ? { ...screen, phase: 'resting' } : screen));
}
