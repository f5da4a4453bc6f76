// Zooming and carrying an element by finger, with the handlers of the latest render.
import { useEffect, useEffectEvent, type RefObject } from 'react';
import { attachZoom, type Zoom } from './attachZoom.ts';

export function useZoom(ref: RefObject<HTMLElement | null>, zoom: Zoom): void {
  const latestZoom = useEffectEvent(() => zoom);
  useEffect(() => {
    const element = ref.current;
    return element ? attachZoom(element, () => latestZoom()) : undefined;
  }, [ref]);
}
