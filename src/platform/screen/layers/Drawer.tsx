// A panel that a finger pulls in from the left edge, over the page beside which it belongs.
import {
  useDeferredValue,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useRef,
  useState,
  type ReactNode,
} from 'react';
import { androidSystem } from '#platform/device/android/systemBridge.ts';
import { usePan } from '#platform/screen/gestures/usePan.ts';
import { AnimatedValue } from '#platform/screen/motion/AnimatedValue.ts';
import { useLayer } from './layers.ts';
import { modality, moveFocus } from './modality.ts';
import { panelSpring } from './SheetMotion.ts';
import css from './Drawer.module.css';

interface DrawerProps {
  isOpen: boolean;
  /** The user opened or closed it: by finger, by a touch beside it or by "back". */
  onChange: (isOpen: boolean) => void;
  /** Called when it has come to rest. */
  onTransitionEnd?: (isOpen: boolean) => void;
  /** Whether a finger may open it. */
  isSwipeEnabled?: boolean;
  /** Of the panel, in pixels. */
  width: number;
  /** What a screen reader calls the panel. */
  label: string;
  panel: ReactNode;
  children: ReactNode;
}

const EDGE = 40;
const TRAVEL_TO_DECIDE = 10;
/** The part of the width from its place at which it rests: less than a pixel. */
const PRECISION = 0.002;
/** It goes where it would be after this many seconds. */
const FLING_AHEAD = 0.2;

export function Drawer(props: DrawerProps) {
  const { isOpen, onChange, onTransitionEnd, isSwipeEnabled, width, label, panel, children } = props;
  const view = useRef<HTMLDivElement>(null);
  const shadeElement = useRef<HTMLDivElement>(null);
  const panelElement = useRef<HTMLDivElement>(null);
  // The part of the panel that shows, from 0 to 1.
  const [openness] = useState(() => new AnimatedValue(0));
  const grabbedAt = useRef(0);
  // The page comes first at start-up; the panel is drawn when there is time.
  const isPanelBuilt = useDeferredValue(true, false);
  useLayer(isOpen, () => onChange(false));
  useReservedEdge(isSwipeEnabled === true && !isOpen);

  const settle = async (shallOpen: boolean, velocity?: number) => {
    const spring = shallOpen ? panelSpring.enter : panelSpring.leave;
    const end = await openness.spring(shallOpen ? 1 : 0, { ...spring, precision: PRECISION, velocity });
    if (end === 'finished') onTransitionEnd?.(shallOpen);
  };
  const followCaller = useEffectEvent(settle);
  const draw = useEffectEvent(() => {
    const part = openness.get();
    panelElement.current!.style.transform = `translate3d(${(part - 1) * 100}%, 0, 0)`;
    // From its first moment on: what can't be seen can't take the focus.
    panelElement.current!.style.visibility = part > 0 || isOpen ? 'visible' : 'hidden';
    shadeElement.current!.style.opacity = String(part);
    shadeElement.current!.style.visibility = part > 0 ? 'visible' : 'hidden';
  });
  useLayoutEffect(() => openness.subscribe(() => draw()), [openness]);
  useLayoutEffect(() => {
    if (isOpen || openness.get() > 0) void followCaller(isOpen);
    draw();
    return isOpen ? moveFocus(panelElement.current!) : undefined;
  }, [isOpen, openness]);

  usePan(view, {
    // A row in the open panel may be swiped to the left too; pages below give way to the drawer that opens.
    goesFirst: !isOpen,
    accepts: ({ clientX }) =>
      isOpen || (isSwipeEnabled === true && clientX - view.current!.getBoundingClientRect().left <= EDGE),
    decide(dx, dy) {
      if (Math.abs(dy) > TRAVEL_TO_DECIDE && Math.abs(dy) > Math.abs(dx)) return 'giveUp';
      if (Math.abs(dx) <= TRAVEL_TO_DECIDE) return 'wait';
      return dx > 0 === isOpen ? 'giveUp' : 'begin';
    },
    onStart() {
      openness.stop();
      grabbedAt.current = openness.get();
    },
    onMove: ({ dx }) => openness.set(Math.min(1, Math.max(0, grabbedAt.current + dx / width))),
    onEnd({ vx }, released) {
      const velocity = released ? vx / width : 0;
      const shallOpen = openness.get() + velocity * FLING_AHEAD > 0.5;
      void settle(shallOpen, velocity);
      if (shallOpen !== isOpen) onChange(shallOpen);
    },
  });

  return (
    <div ref={view} className={css.drawer}>
      <main className={css.page} inert={isOpen}>
        {children}
      </main>
      <div ref={shadeElement} className={css.shade} inert={!isOpen} onClick={() => onChange(false)} />
      <div
        ref={panelElement}
        className={css.panel}
        style={{ width }}
        role="dialog"
        aria-modal
        aria-label={label}
        tabIndex={-1}
        inert={!isOpen}
      >
        {isPanelBuilt && panel}
      </div>
    </div>
  );
}

/** A phone would take a swipe from its edge for "back". While nothing modal lies over the page, part of the edge belongs to it. */
function useReservedEdge(isWanted: boolean): void {
  useEffect(() => {
    if (!isWanted || !androidSystem) return undefined;
    const system = androidSystem;
    const follow = () => system.reserveEdge(!modality.isActive());
    follow();
    const endFollowing = modality.subscribe(follow);
    return () => {
      endFollowing();
      system.reserveEdge(false);
    };
  }, [isWanted]);
}
