// Something that a finger pulls in from the left edge, where a phone would take the swipe for "back" and leave the app.
import { useEffect } from 'react';
import { androidSystem } from '#platform/device/android/systemBridge.ts';
import { modality } from './modality.ts';

/** While nothing modal lies over the page, part of the edge belongs to it. */
export function useReservedEdge(isWanted: boolean): void {
  useEffect(() => {
    if (!isWanted || !androidSystem) return undefined;
    const system = androidSystem;
    const follow = () => system.reserveEdge(!modality.isActive());
    follow();
    const endFollowing = modality.subscribe(follow);
    return () => {
      endFollowing();
      system.reserveEdge(false);
    };
  }, [isWanted]);
}
