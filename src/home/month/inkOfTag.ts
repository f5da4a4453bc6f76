// The colour of a task's name on its tag's colour.
import type { Tag } from '#core/schema/Tag.ts';
import { alphaOf, toCssColor } from '#ui/theme/color.ts';

/** Below it, more shines through a tag than is seen of it. */
const LEAST_ALPHA = 0.45;

/** `cardAlpha`: no tag is more solid than the theme's cards. undefined: the theme's own ink, which suits what shines through. */
export const inkOfTag = (
  { color, titleColor }: Pick<Tag, 'color' | 'titleColor'>,
  cardAlpha: number,
): string | undefined =>
  Math.min(alphaOf(color), cardAlpha) < LEAST_ALPHA ? undefined : toCssColor(titleColor);
