// One pop-up menu over a slightly dimmed window. A touch beside it closes it and reaches nothing else.
import { useRef } from 'react';
import { Overlay } from '#platform/screen/Overlay.tsx';
import { presenceProps } from '#platform/screen/Presence.tsx';
import { useLayer } from '#platform/screen/useLayer.ts';
import { usePresence } from '#platform/screen/usePresence.ts';
import { useWindowSize } from '#platform/screen/useWindowSize.ts';
import type { FloatingRequest } from './floatingManager.ts';
import { placeFloatingView } from './placeFloatingView.ts';
import css from './VKFloatingView.module.css';

interface VKFloatingViewProps {
  request: FloatingRequest;
  isShown: boolean;
  onClose: () => void;
  /** It has faded out. */
  onGone: () => void;
}

/** Milliseconds. */
const FADE = { inTiming: 100, outTiming: 100 };

export function VKFloatingView({ request, isShown, onClose, onGone }: VKFloatingViewProps) {
  const content = useRef<HTMLDivElement>(null);
  const window = useWindowSize();
  const isMounted = usePresence(isShown, () => [content.current!], { onLeft: onGone });
  useLayer(isShown, onClose);
  return (
    <Overlay isShown={isMounted} isModal={isShown}>
      <button
        {...presenceProps(isShown, FADE, css.backdrop)}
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
