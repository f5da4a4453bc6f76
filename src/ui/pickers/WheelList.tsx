// A drum of rows, the middle one of which is chosen: by finger, by a press on a row, by mouse wheel or by key.
import {
  type CSSProperties,
  type KeyboardEvent,
  type ReactNode,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useRef,
} from 'react';
import { Shared } from '#core/shared/Shared.ts';
import { usePan } from '#platform/screen/gestures/usePan.ts';
import type { RunEnd } from '#platform/screen/motion/AnimatedValue.ts';
import css from './WheelList.module.css';
import type { WheelMotion } from './WheelMotion.ts';

interface WheelListProps<Item> {
  datas: readonly Item[];
  renderItem: (row: { item: Item; index: number }) => ReactNode;
  /** Its `target` is the chosen row, also while the wheel still runs. */
  motion: WheelMotion;
  /** Told once each time that the wheel comes to rest. */
  onChangeIndex?: (index: number) => void;
  /** What a screen reader calls the wheel. */
  label: string;
}

/** Pixels. */
const ROW_HEIGHT = 40;
/** Rows beyond this distance from the middle can't be seen. */
const ROWS_IN_SIGHT = 2;
/** Degrees for each row of distance. */
const TILT = 40;
/** A finger that strays no farther (px) has pressed a row. */
const TAP_SLOP = 8;
/** Milliseconds without a turn of the mouse wheel after which ours may rest. */
const PAUSE = 150;

const ROWS_BY_KEY: Readonly<Record<string, number>> = {
  ArrowUp: 1,
  ArrowDown: -1,
  PageUp: 10,
  PageDown: -10,
  Home: -Infinity,
  End: Infinity,
};

export function WheelList<Item>({ datas, renderItem, motion, onChangeIndex, label }: WheelListProps<Item>) {
  const wheel = useRef<HTMLDivElement>(null);
  const strip = useRef<HTMLDivElement>(null);
  const wasRunning = useRef(false);
  const last = datas.length - 1;

  const settle = async (run: Promise<RunEnd>) => {
    if ((await run) === 'finished') onChangeIndex?.(motion.target);
  };

  useLayoutEffect(() => motion.setEnds(0, last), [motion, last]);
  useLayoutEffect(() => {
    const drum = new Drum(wheel.current!, strip.current!);
    drum.draw(motion.position.get());
    return motion.position.subscribe((position, previous) => {
      drum.draw(position);
      if (Math.round(position) !== Math.round(previous)) Shared.triggerFeedback();
    });
  }, [motion]);

  // From the first touch on: it stops a running wheel, and nothing around the wheel may take the finger.
  usePan(wheel, {
    hold: 0,
    onStart() {
      wasRunning.current = motion.position.velocity !== 0;
      motion.grab();
    },
    onMove: ({ dy }) => motion.drag(dy / ROW_HEIGHT),
    onEnd({ y, dx, dy, vy }, released) {
      const isPress = released && !wasRunning.current && Math.hypot(dx, dy) < TAP_SLOP;
      const { top, height } = wheel.current!.getBoundingClientRect();
      const rowsFromMiddle = Math.round((y - top - height / 2) / ROW_HEIGHT);
      void settle(
        isPress
          ? motion.turnTo(Math.round(motion.position.get()) + rowsFromMiddle)
          : motion.release(released ? vy / ROW_HEIGHT : 0),
      );
    },
  });

  const onWheel = useEffectEvent((event: WheelEvent) => {
    event.preventDefault();
    motion.grab();
    // One notch of a mouse is one row; a trackpad sends many small steps.
    motion.drag(-Math.max(-1, Math.min(1, event.deltaY / ROW_HEIGHT)));
  });
  const onPause = useEffectEvent(() => void settle(motion.release(0)));
  useEffect(() => {
    const element = wheel.current!;
    let timer = 0;
    const listener = (event: WheelEvent) => {
      onWheel(event);
      clearTimeout(timer);
      timer = window.setTimeout(() => onPause(), PAUSE);
    };
    element.addEventListener('wheel', listener, { passive: false });
    return () => {
      clearTimeout(timer);
      element.removeEventListener('wheel', listener);
    };
  }, []);

  const onKeyDown = (event: KeyboardEvent) => {
    const rows = ROWS_BY_KEY[event.key];
    if (!rows) return;
    event.preventDefault();
    void settle(motion.turnTo(motion.target + rows));
  };

  return (
    <div
      ref={wheel}
      className={`flush ${css.wheel}`}
      role="spinbutton"
      tabIndex={0}
      aria-label={label}
      aria-valuemin={0}
      aria-valuemax={last}
      onKeyDown={onKeyDown}
    >
      <div ref={strip} className={css.strip} aria-hidden>
        {datas.map((item, index) => (
          <div key={index} className={css.row}>
            {renderItem({ item, index })}
          </div>
        ))}
      </div>
    </div>
  );
}

/** Writes a wheel's position to its elements. Only the rows in sight are tilted, whatever their number. */
class Drum {
  #wheel: HTMLElement;
  #strip: HTMLElement;
  #tilted = new Set<HTMLElement>();
  #middle: HTMLElement | undefined;

  constructor(wheel: HTMLElement, strip: HTMLElement) {
    this.#wheel = wheel;
    this.#strip = strip;
  }

  draw(position: number): void {
    const rows = this.#strip.children;
    this.#strip.style.transform = `translate3d(0, ${-position * ROW_HEIGHT}px, 0)`;
    const inSight = new Set<HTMLElement>();
    const first = Math.max(0, Math.ceil(position - ROWS_IN_SIGHT));
    for (let index = first; index < rows.length && index <= position + ROWS_IN_SIGHT; index += 1) {
      const row = rows[index] as HTMLElement;
      const distance = index - position;
      if (!this.#tilted.has(row)) row.setAttribute('data-in-sight', '');
      row.style.transform = `perspective(300px) rotateX(${-distance * TILT}deg)`;
      row.style.opacity = String(1 - Math.min(1, Math.abs(distance)) / 2);
      inSight.add(row);
    }
    for (const row of this.#tilted) {
      if (inSight.has(row)) continue;
      row.removeAttribute('data-in-sight');
      row.removeAttribute('style');
    }
    this.#tilted = inSight;
    this.#choose(rows[Math.round(position)] as HTMLElement | undefined, Math.round(position));
  }

  #choose(middle: HTMLElement | undefined, index: number): void {
    if (middle === this.#middle) return;
    this.#middle?.removeAttribute('data-middle');
    middle?.setAttribute('data-middle', '');
    this.#middle = middle;
    this.#wheel.ariaValueNow = String(index);
    this.#wheel.ariaValueText = middle?.textContent ?? '';
  }
}

interface WheelsProps {
  style?: CSSProperties;
  children: ReactNode;
}

/** Wheels side by side, over a band that marks their middle row. */
export const Wheels = ({ style, children }: WheelsProps) => (
  <div className={css.wheels} style={style}>
    {children}
  </div>
);
