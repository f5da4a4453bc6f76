// A finger pulls the home drawer in, from the left edge of a phone.
import type { Finger } from './touch.ts';

export const pullDrawer = (finger: Finger) => finger.swipe({ x: 8, y: 400 }, { x: 260, y: 410 });
