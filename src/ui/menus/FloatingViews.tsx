// Draws the pop-up menu. The shell mounts it once, within the user's stores.
import { useEffect, useRef, useState } from 'react';
import { Overlay } from '#platform/screen/layers/Overlay.tsx';
import { presenceProps, usePresence } from '#platform/screen/motion/Presence.tsx';
import { useLayer } from '#platform/screen/layers/layers.ts';
import { useWindowSize } from '#platform/screen/window/viewport.ts';
import css from './FloatingViews.module.css';
import { floatingManager, type FloatingRequest } from './floatingManager.ts';
import { placeFloatingView } from './placeFloatingView.ts';

interface View {
  /** A menu that replaces another is a new one. */
  serial: number;
  request: FloatingRequest;
  isShown: boolean;
}

export function FloatingViews() {
  const [view, setView] = useState<View | null>(null);

  useEffect(() => {
    let serial = 0;
    floatingManager.setPortalRef({
      show: (request) => setView({ serial: ++serial, request, isShown: true }),
      hide: () => setView((view) => view && { ...view, isShown: false }),
    });
    return () => floatingManager.setPortalRef(null);
  }, []);

  return (
    view && (
      <VKFloatingView
        key={view.serial}
        request={view.request}
        isShown={view.isShown}
        onClose={() => floatingManager.hide()}
        onGone={() => setView((now) => (now?.serial === view.serial ? null : now))}
      />
    )
  );
}

interface VKFloatingViewProps {
  request: FloatingRequest;
  isShown: boolean;
  onClose: () => void;
  /** It has faded out. */
  onGone: () => void;
}

/** Milliseconds. */
const FADE = { inTiming: 100, outTiming: 100 };

/** One menu over a slightly dimmed window. A touch beside it closes it and reaches nothing else. */
function VKFloatingView({ request, isShown, onClose, onGone }: VKFloatingViewProps) {
  const backdrop = useRef<HTMLButtonElement>(null);
  const content = useRef<HTMLDivElement>(null);
  const window = useWindowSize();
  const isMounted = usePresence(isShown, () => [backdrop.current!, content.current!], { onLeft: onGone });
  useLayer(isShown, onClose);
  // Once the device was turned, the button stands elsewhere.
  const [widthAtFirst] = useState(window.width);
  const isTurned = window.width !== widthAtFirst;
  useEffect(() => {
    if (isTurned) onClose();
  }, [isTurned, onClose]);
  return (
    <Overlay isShown={isMounted} isModal={isShown}>
      <button
        {...presenceProps(isShown, FADE, css.backdrop)}
        ref={backdrop}
        type="button"
        tabIndex={-1}
        aria-label="关闭菜单"
        onClick={onClose}
      />
      <div {...presenceProps(isShown, FADE, css.content, placeFloatingView(request, window))} ref={content}>
        {request.renderContent()}
      </div>
    </Overlay>
  );
}
