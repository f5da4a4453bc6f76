// Whether the screen around a component is the one that the user sees, in its own navigator and in all around it.
import { reaction } from 'mobx';
import { useCallback, useEffect, useEffectEvent, useSyncExternalStore } from 'react';
import { useScene } from './SceneContext.ts';

export function useIsFocusedNew(): boolean {
  const { navigation } = useScene();
  const subscribe = useCallback(
    (onChange: () => void) => reaction(navigation.isFocused, onChange),
    [navigation],
  );
  return useSyncExternalStore(subscribe, navigation.isFocused);
}

/** Runs each time the screen gains the focus; what it gives back runs when the focus goes. */
export function useFocusEffect(effect: () => (() => void) | void): void {
  const isFocused = useIsFocusedNew();
  const run = useEffectEvent(effect);
  useEffect(() => (isFocused ? run() : undefined), [isFocused]);
}
