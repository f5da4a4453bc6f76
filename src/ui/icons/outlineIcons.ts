// The vector icons drawn in lines: menus, diary pages, the repeat preview.
import { circle, outlineIcon, rect } from './vectorIcon.tsx';

/**
 * outlineIcon takes two paths: the first is drawn as strokes 1.5 units wide, the second is filled.
 * Most icons here need strokes alone and leave the second out; this one has no strokes, just three
 * filled dots 6.72 units apart.
 */
export const MoreVerticalIcon = outlineIcon(
  '',
  circle(12, 5.28, 1.92) + circle(12, 12, 1.92) + circle(12, 18.72, 1.92),
);
export const CheckIcon = outlineIcon(circle(12, 12, 9) + 'M8 12l3 3 5-6');
export const CloseIcon = outlineIcon(circle(12, 12, 9) + 'M9 9l6 6M15 9l-6 6');
export const TagIcon = outlineIcon(
  'M6 4h5.2a2 2 0 0 1 1.414.586L21.4 13.372a2 2 0 0 1 0 2.828L16.2 21.4a2 2 0 0 1-2.828 0L4.586 12.614A2 2 0 0 1 4 11.2V6a2 2 0 0 1 2-2Z',
  circle(8.5, 8.5, 1.5),
);
export const EditIcon = outlineIcon(
  'M9 5H6a2 2 0 0 0-2 2v11a2 2 0 0 0 2 2h11a2 2 0 0 0 2-2v-3' +
    'M17.842 3.542a1.85 1.85 0 0 1 2.616 2.616l-5.97 5.97L11 13l.872-3.488ZM16.5 5.4l2.1 2.1',
);
export const DiaryIcon = outlineIcon(rect(5, 3, 19, 21, 2) + 'M8 8h8M8 12h8M8 16h4');
export const TrashIcon = outlineIcon(
  'M4 7h16M10 7V5a1 1 0 0 1 1-1h2a1 1 0 0 1 1 1v2M6 7v11a2 2 0 0 0 2 2h8a2 2 0 0 0 2-2V7M10 11v5M14 11v5',
);
export const LockIcon = outlineIcon(rect(4, 10, 20, 22, 2) + 'M8 10V7a4 4 0 0 1 8 0v3', circle(12, 16, 1.5));
export const ShieldIcon = outlineIcon('M12 3L4 7v5c0 5 3.2 8.3 8 10 4.8-1.7 8-5 8-10V7ZM9 12l2 2 4-4');
/**
 * The circle is among the lines, so it shows as a ring; as the second argument it would be a solid
 * dot.
 */
export const EyeIcon = outlineIcon(
  'M2 12c2-4.3 5.7-7 10-7s8 2.7 10 7c-2 4.3-5.7 7-10 7s-8-2.7-10-7Z' + circle(12, 12, 3),
);
export const EyeOffIcon = outlineIcon(
  'M2 2l20 20M17.9 17.9A10 10 0 0 1 12 20c-6 0-10-7-10-7a16 16 0 0 1 5.1-5.9' +
    'M9.9 4.2A9 9 0 0 1 12 4c6 0 10 7 10 7a16 16 0 0 1-2.2 3.2',
);
/**
 * The second half is the first turned by 180 degrees about the centre: 10,14 becomes 14,10 and
 * each step changes its sign. Change both together.
 */
export const LinkIcon = outlineIcon(
  'M10 14a4.5 4.5 0 0 0 6.4 0l3.3-3.3a4.5 4.5 0 0 0-6.4-6.4l-1.6 1.6' +
    'M14 10a4.5 4.5 0 0 0-6.4 0l-3.3 3.3a4.5 4.5 0 0 0 6.4 6.4l1.6-1.6',
);
/**
 * The header is a filled bar from 8.25 to 9.75, as thick as a stroke, and ends flush with the
 * frame's sides at 3 and 21.
 */
export const CalendarPlusIcon = outlineIcon(
  rect(3, 4, 21, 22, 2) + 'M8 2v3M16 2v3M12 13v5M9.5 15.5h5',
  // The header line, with plain ends
  rect(3, 8.25, 21, 9.75),
);
export const ChevronLeftIcon = outlineIcon('M15 18l-6-6 6-6');
export const ChevronRightIcon = outlineIcon('M9 18l6-6-6-6');
