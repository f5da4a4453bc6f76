// Draws a picture where its motion has it, past React.
import { type RefObject, useLayoutEffect, useRef } from 'react';
import type { PictureMotion } from './PictureMotion.ts';

/** The picture takes the ref that it gives back. */
export function usePictureMotion<Picture extends HTMLElement>(
  motion: PictureMotion,
): RefObject<Picture | null> {
  const picture = useRef<Picture>(null);
  useLayoutEffect(() => {
    const { x, y, scale } = motion;
    const draw = () => {
      picture.current!.style.transform = `translate(${x.get()}px, ${y.get()}px) scale(${scale.get()})`;
    };
    draw();
    return motion.subscribe(draw);
  }, [motion]);
  return picture;
}
