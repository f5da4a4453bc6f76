// Vibrations that nobody feels.
import type { Haptics } from './Haptics.ts';

export const memoryHaptics = (): Haptics => ({ isAvailable: true, trigger() {} });
