// A dialog or full-screen view over everything, with a shade below it. It shows while `isVisible` holds.
import { useRef, type CSSProperties, type ReactNode, type RefObject } from 'react';
import { useSwipeAway, type SwipeDirection } from '#platform/screen/gestures/useSwipeAway.ts';
import { presenceProps, usePresence, type WayIn, type WayOut } from '#platform/screen/motion/Presence.tsx';
import { useAboveKeyboard } from '#platform/screen/window/KeyboardFollower.tsx';
import { useLayer } from './layers.ts';
import { Overlay } from './Overlay.tsx';
import css from './ModalLayer.module.css';

export interface ModalLayerProps {
  isVisible: boolean;
  /** Centred; `alignSelf` and `margin` of the style move the content, `flex: 1` makes it fill the window. */
  children: ReactNode;
  className?: string;
  style?: CSSProperties;
  testID?: string;
  /** What a screen reader calls the dialog. */
  label?: string;
  backdropColor?: string;
  backdropOpacity?: number;
  animationIn?: WayIn;
  animationOut?: WayOut;
  /** Milliseconds. */
  animationInTiming?: number;
  animationOutTiming?: number;
  backdropTransitionInTiming?: number;
  backdropTransitionOutTiming?: number;
  /** Called when the way in, or out, has ended. */
  onModalShow?: () => void;
  onModalHide?: () => void;
  onBackdropPress?: () => void;
  /** Without it the back button does nothing while the dialog shows. */
  onBackButtonPress?: () => void;
  /** The content was dragged away in one of the directions. */
  onSwipeComplete?: () => void;
  swipeDirection?: SwipeDirection | readonly SwipeDirection[];
}

export function ModalLayer(props: ModalLayerProps) {
  const { isVisible, onBackButtonPress } = props;
  const frame = useRef<HTMLDivElement>(null);
  const isMounted = usePresence(isVisible, () => [...frame.current!.children] as HTMLElement[], {
    onEntered: props.onModalShow,
    onLeft: props.onModalHide,
  });
  useLayer(isVisible, () => {
    onBackButtonPress?.();
    return onBackButtonPress !== undefined;
  });
  return (
    <Overlay isShown={isMounted} isModal={isVisible}>
      <ModalFrame {...props} frame={frame} />
    </Overlay>
  );
}

function ModalFrame({ frame, ...props }: ModalLayerProps & { frame: RefObject<HTMLDivElement | null> }) {
  const { isVisible, backdropColor = '#000', backdropOpacity = 0.5, swipeDirection = [] } = props;
  const content = useRef<HTMLDivElement>(null);
  const directions = typeof swipeDirection === 'string' ? [swipeDirection] : swipeDirection;
  useAboveKeyboard(frame);
  useSwipeAway(content, isVisible, directions, props.onSwipeComplete);
  const shadeWays = {
    inTiming: props.backdropTransitionInTiming,
    outTiming: props.backdropTransitionOutTiming,
  };
  const contentWays = {
    in: props.animationIn,
    out: props.animationOut,
    inTiming: props.animationInTiming,
    outTiming: props.animationOutTiming,
  };
  const shadeStyle = { background: backdropColor, '--opacity': backdropOpacity };
  return (
    <div ref={frame} className={css.frame}>
      <div {...presenceProps(isVisible, shadeWays, css.shade, shadeStyle)} onClick={props.onBackdropPress} />
      <div
        {...presenceProps(isVisible, contentWays, `${css.content} ${props.className ?? ''}`, props.style)}
        ref={content}
        role="dialog"
        aria-modal
        aria-label={props.label}
        tabIndex={-1}
        data-testid={props.testID}
        data-swipes={directions.length > 0 || undefined}
      >
        {props.children}
      </div>
    </div>
  );
}
