// The measured size of an element, such as the pane that holds a screen; null until it has been laid out.
import { useLayoutEffect, useState, type RefObject } from 'react';
import type { Size } from './viewport.ts';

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
