// A picture to zoom and carry.
import { useRef } from 'react';
import { useZoom } from '#platform/screen/gestures/useZoom.ts';

/**
 * Adds up the movements that `useZoom` reports and writes the sums straight to the element's
 * style. They live in a ref, so moving the picture causes no render.
 */
export function ZoomPage() {
  const picture = useRef<HTMLDivElement>(null);
  const place = useRef({ x: 0, y: 0, scale: 1 });
  useZoom(picture, {
    onMove({ dx, dy, scaleBy }) {
      const { x, y, scale } = place.current;
      // Distances add up, scales multiply: 2 and then 1.5 give 3.
      place.current = { x: x + dx, y: y + dy, scale: scale * scaleBy };
      picture.current!.style.translate = `${x + dx}px ${y + dy}px`;
      picture.current!.style.scale = String(scale * scaleBy);
    },
  });
  return (
    <div className="page">
      <div ref={picture} role="img" aria-label="Picture" className="picture" />
    </div>
  );
}
