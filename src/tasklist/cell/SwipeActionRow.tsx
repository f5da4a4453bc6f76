// A row that is pulled to the left to show what can be done with it.
import { useLayoutEffect, useRef, useState, type ReactNode } from 'react';
import { AnimatedValue } from '#platform/screen/motion/AnimatedValue.ts';
import { type PanDecision, type PanPoint, usePan } from '#platform/screen/gestures/usePan.ts';
import css from './SwipeActionRow.module.css';

export interface SwipeAction {
  title: string;
  /** The background of its button. */
  color: string;
}

interface SwipeActionRowProps<Action extends SwipeAction> {
  /** From left to right. */
  data: readonly Action[];
  onSwipe: (action: Action) => void;
  /** Width of one button, in layout pixels. */
  cellWidth?: number;
  /** Shuts an open row at once. */
  isShut?: boolean;
  children: ReactNode;
}

/** Layout pixels of travel. */
const SLOP = 12;
const FAR_ENOUGH = 64;
/** Layout pixels per second, to the left. */
const FLING = 400;
/** Milliseconds. */
const GLIDE = 160;

const isPulledOpen = ({ dx, vx }: PanPoint) => dx < -FAR_ENOUGH || vx < -FLING;

export function SwipeActionRow<Action extends SwipeAction>({
  data,
  onSwipe,
  cellWidth = 64,
  isShut = false,
  children,
}: SwipeActionRowProps<Action>) {
  const mover = useRef<HTMLDivElement>(null);
  const [offset] = useState(() => new AnimatedValue(0));
  const startOffset = useRef(0);
  const [isOpen, setIsOpen] = useState(false);
  const openOffset = -cellWidth * data.length;

  useLayoutEffect(
    () =>
      offset.subscribe((x) => {
        mover.current!.style.transform = x === 0 ? '' : `translate3d(${x}px, 0, 0)`;
        setIsOpen(x !== 0);
      }),
    [offset],
  );
  useLayoutEffect(() => {
    if (isShut) offset.set(0);
  }, [isShut, offset]);

  const glideTo = (target: number) => void offset.timing(target, GLIDE);

  usePan(mover, {
    // Around the row there may be pages that turn sideways.
    goesFirst: true,
    accepts: () => data.length > 0,
    decide(dx, dy): PanDecision {
      if (Math.abs(dy) >= SLOP && Math.abs(dy) > Math.abs(dx)) return 'giveUp';
      if (dx >= SLOP) return isOpen ? 'begin' : 'giveUp';
      return dx <= -SLOP ? 'begin' : 'wait';
    },
    onStart({ dx }) {
      startOffset.current = offset.get() - dx;
    },
    onMove: ({ dx }) => offset.set(Math.max(openOffset, Math.min(0, startOffset.current + dx))),
    onEnd: (point, released) => glideTo(released && isPulledOpen(point) ? openOffset : 0),
  });

  return (
    <div
      className={css.row}
      onKeyDown={({ key }) => {
        // For a keyboard the arrows do what the finger does.
        if (key === 'ArrowLeft') glideTo(openOffset);
        if (key === 'ArrowRight') glideTo(0);
      }}
    >
      <div ref={mover} className={css.mover}>
        <div
          className={css.content}
          onClickCapture={(event) => {
            if (!isOpen) return;
            event.stopPropagation();
            glideTo(0);
          }}
        >
          {children}
        </div>
        {isOpen && (
          <div className={css.actions}>
            {data.map((action) => (
              <button
                key={action.title}
                type="button"
                className={css.action}
                style={{ width: cellWidth, background: action.color }}
                onClick={() => {
                  glideTo(0);
                  onSwipe(action);
                }}
              >
                {action.title}
              </button>
            ))}
          </div>
        )}
      </div>
    </div>
  );
}
