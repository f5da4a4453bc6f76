// The filled vector icons, most of them for the rows of the profile tab.
import { circle, filledIcon, FOUR_SQUARES, rect } from './vectorIcon.tsx';

/**
 * Each icon is a component that filledIcon makes from one string of path data. Pieces can simply
 * be joined, since each starts with an absolute M. They share one even-odd path, so a piece inside
 * another is cut out of it, as the keyhole is here, while one that lies apart stays solid.
 */
export const LockIconFill = filledIcon(
  'M19 11h-2V7A5 5 0 0 0 7 7v4H5a2 2 0 0 0-2 2v7a2 2 0 0 0 2 2h14a2 2 0 0 0 2-2v-7a2 2 0 0 0-2-2Z' +
    'M9 11V7a3 3 0 0 1 6 0v4Z' +
    circle(12, 16, 2),
);
export const BellIconFill = filledIcon(
  'M12 2a6 6 0 0 0-6 6v5.6l-1.7 1.7A1 1 0 0 0 5 17h14a1 1 0 0 0 .7-1.7L18 13.6V8a6 6 0 0 0-6-6Z' +
    'M10 19a2 2 0 0 0 4 0Z',
);
export const ThemePaletteIconFill = filledIcon(
  'M12 2a10 10 0 0 0 0 20c1.5 0 2.3-1.2 1.7-2.3-.2-.4-.3-.6-.3-1.1h1.2a5.5 5.5 0 0 0 5.5-5.5C21.3 6.6 17.4 2 12 2Z' +
    circle(7.5, 9.5, 1.5) +
    circle(9.5, 5.5, 1.5) +
    circle(14.5, 5.5, 1.5) +
    circle(16.5, 9.5, 1.5),
);
export const FeatureConfigIconFill = filledIcon(FOUR_SQUARES);
export const SoundVolumeIconFill = filledIcon(
  'M3 9v6h4l5 5V4L7 9ZM14 8v8a4.45 4.45 0 0 0 0-8ZM14 3.2a9 9 0 0 1 0 17.6v-2.1a7 7 0 0 0 0-13.4Z',
);
export const CloudIconFill = filledIcon(
  'M7.5 20a5.5 5.5 0 0 1-.985-10.911 5.5 5.5 0 0 1 10.97 0A5.5 5.5 0 0 1 16.5 20Z',
);
/**
 * The envelope spans 2 to 22 across and 4 to 20 down; the folded band, two units high, is a hole
 * in it.
 */
export const FeedbackMailIconFill = filledIcon(rect(2, 4, 22, 20, 2) + 'M4 6l8 5 8-5v2l-8 5-8-5Z');
export const InfoCircleSolidIconFill = filledIcon(
  circle(12, 12, 10) + rect(11, 11, 13, 17) + rect(11, 7, 13, 9),
);
export const HeartIconFill = filledIcon(
  'M12 21.35C5.5 15.5 2 12.3 2 8.5a5.5 5.5 0 0 1 10-3.4 5.5 5.5 0 0 1 10 3.4c0 3.8-3.5 7-10 12.85Z',
);
/**
 * Only the outer panel has round corners; the four sharp rectangles are holes, the last a slit one
 * unit high.
 */
export const WidgetIconFill = filledIcon(
  rect(3, 3, 21, 21, 3) +
    rect(6, 6, 18, 8) +
    rect(6, 10, 10, 15) +
    rect(13, 10, 18, 15) +
    rect(6, 17, 18, 18),
);
