// The height that a full-screen dialog can fill. The page reaches under the system's bars, so it is the window's.
import { useWindowSize } from '#platform/screen/window/viewport.ts';

export const useZRNModalHeight = (): number => useWindowSize().height;
