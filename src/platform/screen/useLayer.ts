// Lets the back button and Escape close what a component shows.
import { useEffect, useEffectEvent } from 'react';
import { layers } from './layers.ts';

/** `close` may answer `false` to stay open. */
export function useLayer(isOpen: boolean, close: () => boolean | void): void {
  const latestClose = useEffectEvent(close);
  useEffect(() => (isOpen ? layers.open(() => latestClose()) : undefined), [isOpen]);
}
