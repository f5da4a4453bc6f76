// Where an element stands, and how large it is.
import { type RefObject, useLayoutEffect, useState } from 'react';
import type { Size } from './viewport.ts';

export interface Frame {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

/** What a menu that opens beside its button needs; null for an element that is not laid out. */
export function measureInWindow(element: HTMLElement | null): Frame | null {
  if (!element || element.getClientRects().length === 0) return null;
  const { x, y, width, height } = element.getBoundingClientRect();
  return { x, y, width, height };
}

/** The measured size of an element, such as the pane that holds a screen; null until it has been laid out. */
export function useElementSize(ref: RefObject<HTMLElement | null>): Size | null {
  const [size, setSize] = useState<Size | null>(null);
  useLayoutEffect(() => {
    const measured = ref.current;
    if (!measured) return undefined;
    const measure = () => {
      const { offsetWidth: width, offsetHeight: height } = measured;
      setSize((known) => (known?.width === width && known.height === height ? known : { width, height }));
    };
    measure();
    const observer = new ResizeObserver(measure);
    observer.observe(measured);
    return () => observer.disconnect();
  }, [ref]);
  return size;
}
