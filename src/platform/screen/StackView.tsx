// Draws the pages of a stack over each other. Covered pages stay as they are, scroll position included.
import { useEffectEvent, useLayoutEffect, useRef, useState, type ReactNode } from 'react';
import { swallowSecondPress } from './gestures/swallowSecondPress.ts';
import { afterAnimations } from './motion/Presence.tsx';
import type { Route } from './Route.ts';
import { screensAfter, screensSettled, type StackedScreen } from './stackedScreens.ts';
import css from './StackView.module.css';

/** How a page comes and goes: from the right, by fading, or at once. */
export type Transition = 'slide' | 'fade' | 'none';

interface StackViewProps {
  routes: readonly Route[];
  /** Must give the same element for the same route, else every page renders with every transition. */
  renderRoute: (route: Route) => ReactNode;
  transitionOf: (route: Route) => Transition;
  onTransitionEnd?: (route: Route, closing: boolean) => void;
}

export function StackView({ routes, renderRoute, transitionOf, onTransitionEnd }: StackViewProps) {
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

interface ScreenProps {
  screen: StackedScreen;
  transition: Transition;
  isInFront: boolean;
  isCovered: boolean;
  onSettled: (closing: boolean) => void;
  children: ReactNode;
}

function Screen({ screen, transition, isInFront, isCovered, onSettled, children }: ScreenProps) {
  const element = useRef<HTMLDivElement>(null);
  const { phase } = screen;
  const onEnd = useEffectEvent(onSettled);
  useLayoutEffect(() => {
    // Several presses on "back" are meant; a second one on a link is not.
    if (phase === 'entering') swallowSecondPress();
    const isMoving = phase === 'entering' || phase === 'leaving';
    return isMoving ? afterAnimations([element.current!], () => onEnd(phase === 'leaving')) : undefined;
  }, [phase]);
  return (
    <div
      ref={element}
      className={css.screen}
      data-phase={phase}
      data-transition={transition}
      data-covered={isCovered || undefined}
      inert={!isInFront}
    >
      {children}
    </div>
  );
}
