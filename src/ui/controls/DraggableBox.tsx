// A floating button that can be pressed, or dragged out of the way: it comes to rest at one of the sides.
import { useLayoutEffect, useRef, useState, type ReactNode } from 'react';
import { deepEqual } from '#platform/objectdb/deepEqual.ts';
import { AnimatedValue } from '#platform/screen/motion/AnimatedValue.ts';
import { type PanPoint, usePan } from '#platform/screen/gestures/usePan.ts';
import { IconFont } from '#ui/icons/IconFont.tsx';
import css from './DraggableBox.module.css';
import { dragTo, offsetAfterResize, restingX, type DragLimits } from './dragLimits.ts';
import { PressableOpacity } from './PressableOpacity.tsx';

interface DraggableBoxProps extends DragLimits {
  onPress?: () => void;
  /** Without it the button is a disc in the accent with a plus. */
  renderContent?: () => ReactNode;
  /** The way down from the first place, for whoever moves the button from outside. */
  initTranslateY?: AnimatedValue;
  onEndDrag?: (point: PanPoint) => void;
  testID?: string;
  accessibilityLabel?: string;
}

/** Milliseconds. */
const GLIDE = 300;

export function DraggableBox({ initFrame, safeFrame, ...props }: DraggableBoxProps) {
  const box = useRef<HTMLDivElement>(null);
  const [x] = useState(() => new AnimatedValue(0));
  const [ownY] = useState(() => new AnimatedValue(0));
  const { initTranslateY: y = ownY } = props;
  /** The offset for a finger that has not travelled. */
  const origin = useRef({ x: 0, y: 0 });
  const limits: DragLimits = { initFrame, safeFrame };
  const drawnLimits = useRef(limits);

  useLayoutEffect(() => {
    const draw = () => {
      box.current!.style.transform = `translate3d(${x.get()}px, ${y.get()}px, 0)`;
    };
    draw();
    const ends = [x.subscribe(draw), y.subscribe(draw)];
    return () => {
      for (const end of ends) end();
    };
  }, [x, y]);

  useLayoutEffect(() => {
    const before = drawnLimits.current;
    if (deepEqual(before, limits)) return;
    drawnLimits.current = limits;
    const offset = offsetAfterResize(limits, before, { x: x.get(), y: y.get() });
    x.set(offset.x);
    y.set(offset.y);
  });

  usePan(box, {
    goesFirst: true,
    onStart(point) {
      x.stop();
      y.stop();
      origin.current = { x: x.get() - point.dx, y: y.get() - point.dy };
    },
    onMove({ dx, dy }) {
      const wanted = { x: origin.current.x + dx, y: origin.current.y + dy };
      const offset = dragTo(limits, { x: x.get(), y: y.get() }, wanted);
      x.set(offset.x);
      y.set(offset.y);
    },
    onEnd(point) {
      void x.timing(restingX(limits, x.get()), GLIDE);
      props.onEndDrag?.(point);
    },
  });

  const { x: left, y: top, width, height } = initFrame;
  return (
    <div ref={box} className={css.box} style={{ left, top, width, height }}>
      <PressableOpacity
        className={css.button}
        data-testid={props.testID}
        aria-label={props.accessibilityLabel}
        onPress={props.onPress}
      >
        {props.renderContent?.() ?? (
          <span className={css.face}>
            <IconFont name="icon_add" size={25} />
          </span>
        )}
      </PressableOpacity>
    </div>
  );
}
