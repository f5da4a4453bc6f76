// Gives what it holds a long press that opens a menu beside it. A mouse and a keyboard open it as a context menu.
import { useRef, type ComponentProps, type ReactElement } from 'react';
import { VKFloatingViewPosition } from '#core/constants.ts';
import { measureInWindow } from '#platform/screen/window/measureInWindow.ts';
import { usePan } from '#platform/screen/gestures/usePan.ts';
import { floatingManager, type FloatingRequest } from './floatingManager.ts';

interface PopLongPressViewProps
  extends ComponentProps<'div'>, Partial<Pick<FloatingRequest, 'position' | 'offsetX' | 'offsetY'>> {
  renderPopView: FloatingRequest['renderContent'];
  children: ReactElement;
}

/** Milliseconds. */
const LONG_PRESS = 500;

export function PopLongPressView({
  position = VKFloatingViewPosition.TOP_LEFT,
  offsetX = 0,
  offsetY = 4,
  renderPopView,
  ...view
}: PopLongPressViewProps) {
  const anchor = useRef<HTMLDivElement>(null);
  const open = () => {
    const from = measureInWindow(anchor.current);
    if (from) floatingManager.show({ from, position, offsetX, offsetY, renderContent: renderPopView });
  };
  usePan(anchor, { hold: LONG_PRESS, onStart: open });
  return (
    <div
      {...view}
      ref={anchor}
      onContextMenu={(event) => {
        // A finger that rests sends this event too, but has opened the menu already.
        const isFinger = (event.nativeEvent as PointerEvent).pointerType === 'touch';
        if (isFinger) return;
        event.preventDefault();
        open();
      }}
    />
  );
}
