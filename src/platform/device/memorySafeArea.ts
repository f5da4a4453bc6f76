// A window of which the system covers nothing.
import type { SafeArea } from './SafeArea.ts';

export const memorySafeArea = (): SafeArea => ({
  current: () => ({ top: 0, bottom: 0, left: 0, right: 0 }),
  subscribe: () => () => {},
});
