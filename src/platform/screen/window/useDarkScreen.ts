// For screens that are dark in every theme: the time and the other signs that the system shows over them have to be light.
import { useLayoutEffect } from 'react';
import { device } from '#platform/device/device.ts';

export function useDarkScreen(isInSight = true): void {
  useLayoutEffect(() => (isInSight ? device.appearance.darken() : undefined), [isInSight]);
}
