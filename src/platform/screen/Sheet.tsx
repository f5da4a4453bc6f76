// A sheet that comes up from the lower edge: by its handle, by finger from detent to detent, and away again by finger,
// by a touch beside it or by "back".
import {
  useEffect,
  useImperativeHandle,
  useLayoutEffect,
  useState,
  type CSSProperties,
  type ReactNode,
  type Ref,
} from 'react';
import type { Detent } from './detent.ts';
import { Overlay } from './Overlay.tsx';
import { SheetBody } from './SheetBody.tsx';
import { SheetMotion, type SheetEvents } from './SheetMotion.ts';
import { useLayer } from './useLayer.ts';
import { useWatched } from './useWatched.ts';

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
