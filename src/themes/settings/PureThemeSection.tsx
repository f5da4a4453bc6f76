// The built-in colours, light and dark, each a swatch to press.
import { inkOnMain } from '#ui/theme/derivedColors.ts';
import type { ThemeRecord } from '#ui/theme/ThemeRecord.ts';
import { PressableOpacity } from '#ui/controls/PressableOpacity.tsx';
import { IconFont } from '#ui/icons/IconFont.tsx';
import css from './PureThemeSection.module.css';

interface PureThemeSectionProps {
  lightItems: readonly ThemeRecord[];
  darkItems: readonly ThemeRecord[];
  /** The ids in the user's slots. */
  lightSelectedId: string | null | undefined;
  /**
   * An id that is not among the items of its row leaves that row without a chosen swatch, as when
   * the user wears a theme from elsewhere.
   */
  darkSelectedId: string | null | undefined;
  /**
   * Gets the whole record and not just its id, because SetThemePage reads `isDark` from it to pick
   * the slot to fill.
   */
  onPress: (theme: ThemeRecord) => void;
  /** No swatch shows as chosen. */
  hideSelection: boolean;
}

export function PureThemeSection({ lightItems, darkItems, ...props }: PureThemeSectionProps) {
  // With both lists empty the heading goes too. When just one is empty, the filter below drops its
  // row and the other stays.
  if (lightItems.length + darkItems.length === 0) return null;
  const { lightSelectedId, darkSelectedId, onPress, hideSelection } = props;
  // Each row is compared with the id of its own slot, so one light and one dark swatch can be
  // chosen at the same time.
  const rows = [
    { label: '浅色', items: lightItems, selectedId: lightSelectedId },
    { label: '深色', items: darkItems, selectedId: darkSelectedId },
  ];
  return (
    <section className={css.section}>
      <h2 className={css.heading}>默认色</h2>
      {rows
        .filter(({ items }) => items.length > 0)
        .map(({ label, items, selectedId }) => (
          <div key={label} className={css.row}>
            <span className={css.label}>{label}</span>
            <div className={css.swatches} role="group" aria-label={`${label}默认色`}>
              {items.map((theme) => (
                <Swatch
                  key={theme._id}
                  theme={theme}
                  isSelected={!hideSelection && theme._id === selectedId}
                  onPress={() => onPress(theme)}
                />
              ))}
            </div>
          </div>
        ))}
    </section>
  );
}

interface SwatchProps {
  theme: ThemeRecord;
  /**
   * `hideSelection` is already reckoned in, so a swatch need not know of it.
   */
  isSelected: boolean;
  onPress: () => void;
}

/**
 * The tick is the visible sign of the choice and `aria-pressed` the spoken one; both hang on
 * `isSelected`. A theme without a title is named by its main colour, so that the button still has
 * a label.
 */
const Swatch = ({ theme: { title, colors }, isSelected, onPress }: SwatchProps) => (
  <PressableOpacity
    className={css.swatch}
    style={{ color: colors.main }}
    aria-label={title || colors.main}
    aria-pressed={isSelected}
    onPress={onPress}
  >
    <span className={css.color}>
      {isSelected && <IconFont name="icon_select" size={16} color={inkOnMain(colors.main)} />}
    </span>
  </PressableOpacity>
);
