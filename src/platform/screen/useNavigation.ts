// The navigation of the screen around a component.
import { useScene } from './SceneContext.ts';
import type { ScreenNavigation } from './ScreenNavigation.ts';

export function useNavigation<Routes>(): ScreenNavigation<Routes> {
  return useScene().navigation;
}
