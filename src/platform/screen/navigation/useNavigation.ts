// What a component asks of the screen around it: its navigation, and whether the user sees it.
import { reaction } from 'mobx';
import { useCallback, useSyncExternalStore } from 'react';
import type { ScreenNavigation } from './NavigationCommands.ts';
import { useScene, useSceneAround } from './SceneView.tsx';

export function useNavigation<Routes>(): ScreenNavigation<Routes> {
  return useScene().navigation;
}

/**
 * Whether the screen around a component is the one that the user sees, in its own navigator and in all around it. True where
 * there is none.
 */
export function useIsFocusedNew(): boolean {
  const isFocused = useSceneAround()?.navigation.isFocused ?? isAlwaysFocused;
  const subscribe = useCallback((onChange: () => void) => reaction(isFocused, onChange), [isFocused]);
  return useSyncExternalStore(subscribe, isFocused);
}

const isAlwaysFocused = () => true;
