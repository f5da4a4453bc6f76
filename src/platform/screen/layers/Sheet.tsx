// A sheet that comes up from the lower edge: by its handle, by finger from detent to detent, and away again by finger,
// by a touch beside it or by "back".
import {
  type CSSProperties,
  type ReactNode,
  type Ref,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import { canScroll } from '#platform/screen/gestures/canScroll.ts';
import { usePan } from '#platform/screen/gestures/usePan.ts';
import { useAboveKeyboard } from '#platform/screen/window/KeyboardFollower.tsx';
import { useWatched } from '#platform/screen/window/useWatched.ts';
import { viewport } from '#platform/screen/window/viewport.ts';
import { useLayer } from './layers.ts';
import { Overlay } from './Overlay.tsx';
import { type Detent, heightOfDetent, type SheetEvents, SheetMotion } from './SheetMotion.ts';
import css from './Sheet.module.css';

export type SheetHandle = Pick<SheetMotion, 'phase' | 'present' | 'dismiss'>;

export interface SheetProps extends SheetEvents {
  ref?: Ref<SheetHandle>;
  /** Drawn when the sheet is first presented, and kept from then on. */
  children: ReactNode;
  /** What a screen reader calls the sheet. */
  label?: string;
  /** In ascending order. "auto" follows the content as it grows and shrinks. */
  detents?: readonly Detent[];
  /** Outside the scrolling content. The footer stays in sight at every detent. */
  header?: ReactNode;
  footer?: ReactNode;
  /** Lies over the content, which leaves room for it by itself. Colour: `--sheet-grabber`. */
  hasGrabber?: boolean;
  maxContentHeight?: number;
  maxContentWidth?: number;
  className?: string;
  style?: CSSProperties;
  contentStyle?: CSSProperties;
}

export function Sheet({ ref, ...props }: SheetProps) {
  const [motion] = useState(() => new SheetMotion());
  const phase = useWatched(motion.phase);
  const isShown = phase !== 'hidden';
  const isUsable = isShown && phase !== 'leaving';

  useImperativeHandle(ref, () => motion, [motion]);
  useLayoutEffect(() => motion.reportTo(props));
  useEffect(() => () => motion.abandon(), [motion]);
  useLayer(isUsable, () => void motion.dismiss());

  return (
    <Overlay isShown={isShown} isModal={isUsable} keepsContent>
      <SheetBody {...props} motion={motion} isShown={isShown} isUsable={isUsable} />
    </Overlay>
  );
}

interface SheetBodyProps extends Omit<SheetProps, 'ref'> {
  motion: SheetMotion;
  isShown: boolean;
  isUsable: boolean;
}

/** Travel (px) after which a vertical drag is decided, and sideways travel that ends the try. */
const DECISION_TRAVEL = 6;
const SIDEWAYS_TRAVEL = 12;

/** The drawn part of a sheet: it measures its content, follows its motion and hands it the finger. */
function SheetBody(props: SheetBodyProps) {
  const { motion, isShown, isUsable, detents = ['auto'], maxContentHeight = Infinity } = props;
  const frame = useRef<HTMLDivElement>(null);
  const shade = useRef<HTMLDivElement>(null);
  const sheet = useRef<HTMLDivElement>(null);
  const header = useRef<HTMLDivElement>(null);
  const content = useRef<HTMLDivElement>(null);
  const footer = useRef<HTMLDivElement>(null);
  const touched = useRef<EventTarget | null>(null);

  const draw = useEffectEvent(() => {
    const visible = motion.visible.get();
    sheet.current!.style.transform = `translate3d(0, ${motion.highest - visible}px, 0)`;
    shade.current!.style.opacity = String(Math.min(1, visible / motion.lowest));
    const hidden = motion.highest - Math.max(visible, motion.lowest);
    footer.current!.style.transform = hidden > 0 ? `translate3d(0, ${-hidden}px, 0)` : '';
  });
  const measure = useEffectEvent(() => {
    const parts = [header, content, footer].map((part) => part.current!.getBoundingClientRect().height);
    const room = {
      contentHeight: Math.ceil(parts.reduce((sum, height) => sum + height)),
      windowHeight: viewport.window.current().height,
      available: frame.current!.clientHeight,
      allowed: maxContentHeight,
    };
    motion.setStops(detents.map((detent) => heightOfDetent(detent, room)));
    sheet.current!.style.height = `${motion.highest}px`;
    draw();
  });

  useAboveKeyboard(frame);
  useLayoutEffect(() => {
    if (isShown) measure();
  });
  useLayoutEffect(() => {
    if (!isShown) return undefined;
    const observer = new ResizeObserver(() => measure());
    for (const part of [frame, header, content, footer]) observer.observe(part.current!);
    const endDrawing = motion.visible.subscribe(() => draw());
    return () => {
      observer.disconnect();
      endDrawing();
    };
  }, [isShown, motion]);

  usePan(sheet, {
    accepts(down) {
      touched.current = down.target;
      return isUsable;
    },
    // Once the browser scrolls the content, the finger is lost to us: the first movement decides.
    decide(dx, dy) {
      if (Math.abs(dx) > SIDEWAYS_TRAVEL) return 'giveUp';
      if (Math.abs(dy) < DECISION_TRAVEL) return 'wait';
      const mayRise = motion.visible.get() < motion.highest - 1;
      const isOurs = dy > 0 ? !canScroll(touched.current, sheet.current!, 0, dy) : mayRise;
      return isOurs ? 'begin' : 'giveUp';
    },
    onStart: () => motion.grab(),
    onMove: ({ dy }) => motion.drag(dy),
    onEnd: ({ vy }, released) => motion.release(released ? vy : 0),
  });

  return (
    // On its way out it takes no touch, and no focus that a field had asked for.
    <div ref={frame} className={css.frame} inert={isShown && !isUsable}>
      <div ref={shade} className={css.shade} onClick={() => void motion.dismiss(true)} />
      <div
        ref={sheet}
        className={`${css.sheet} ${props.className ?? ''}`}
        style={{ maxWidth: props.maxContentWidth, ...props.style }}
        role="dialog"
        aria-modal
        aria-label={props.label}
        tabIndex={-1}
      >
        {props.hasGrabber !== false && <div className={css.grabber} />}
        <div ref={header} className={css.slot}>
          {props.header}
        </div>
        <div className={`scroller ${css.body}`}>
          <div ref={content} className={css.content} style={props.contentStyle}>
            {props.children}
          </div>
        </div>
        <div ref={footer} className={css.slot}>
          {props.footer}
        </div>
      </div>
    </div>
  );
}
