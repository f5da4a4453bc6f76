// Colours that suit a tag, with a badge on those that a tag already has.
import { useResults } from '#platform/objectdb/useDatabase.ts';
import { useWatched } from '#platform/screen/window/useWatched.ts';
import { PressableOpacity } from '#ui/controls/PressableOpacity.tsx';
import { IconFont } from '#ui/icons/IconFont.tsx';
import type { ColorValue } from '#ui/pickers/ColorValue.ts';
import { colorsInUse, ownTags, TAG_COLORS } from './ownTags.ts';
import css from './TagPalette.module.css';

/**
 * Draws a swatch for each of TAG_COLORS and, on a press, moves the shared `ColorValue` there;
 * saving is left to its owner. Badge and pressed state are independent: one comes from the user's
 * stored tags, the other from the colour now chosen.
 */
export function TagPalette({ color: chosen }: { color: ColorValue }) {
  // The set holds capitals, like the palette: a stored '#ffb6c1' puts the badge on '#FFB6C1'.
  const inUse = colorsInUse(useResults(ownTags()));
  const current = useWatched(chosen);
  return (
    <div className={css.palette}>
      {TAG_COLORS.map(({ color, name }) => (
        <PressableOpacity
          key={color}
          className={css.cell}
          style={{ color }}
          aria-label={inUse.has(color) ? `${name}，已使用` : name}
          aria-pressed={color === current}
          onPress={() => chosen.moveTo(color)}
        >
          {inUse.has(color) && (
            <span className={css.badge}>
              <IconFont name="icon_select" size={9} />
            </span>
          )}
        </PressableOpacity>
      ))}
    </div>
  );
}
