// Haptic answers by the vibration motor.
import type { Haptics } from './Haptics.ts';

const MILLISECONDS = { impactLight: 10, impactMedium: 20, impactHeavy: 40 } as const;

// Desktop browsers have the function too, but no motor.
const isAvailable = 'vibrate' in navigator && navigator.maxTouchPoints > 0;

export const browserHaptics: Haptics = {
  isAvailable,
  trigger(kind) {
    if (isAvailable) navigator.vibrate(MILLISECONDS[kind]);
  },
};
