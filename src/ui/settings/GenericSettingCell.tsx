// A row of a settings page: what it is about, its value, and the way on.
import type { CSSProperties, ReactNode } from 'react';
import { PressableOpacity } from '#ui/controls/PressableOpacity.tsx';
import type { GlyphName } from '#ui/icons/glyphs.ts';
import { IconFont } from '#ui/icons/IconFont.tsx';
import css from './GenericSettingCell.module.css';

interface GenericSettingCellProps {
  title: string;
  icon?: GlyphName;
  detail?: string;
  /** Laid over the look of the row: the corners that it has in its group, its height, its margin. */
  style?: CSSProperties;
  /** A hairline under the row. A group moves its start with `--separator-start`. */
  showSeparator?: boolean;
  showArrow?: boolean;
  /** In place of `icon`. */
  renderIcon?: () => ReactNode;
  /** In place of `detail`. It is pressed with the row, so it holds no button of its own. */
  renderRight?: () => ReactNode;
  /** Without it the row only tells something. */
  onPress?: () => void;
  /** Only for a list beside the page that its rows open. */
  selected?: boolean;
}

export function GenericSettingCell({
  title,
  icon,
  detail,
  style,
  showSeparator = false,
  showArrow = true,
  renderIcon,
  renderRight,
  onPress,
  selected,
}: GenericSettingCellProps) {
  return (
    <div className={css.cell} style={style}>
      <PressableOpacity
        className={`flush ${css.row}`}
        aria-current={selected}
        disabled={!onPress}
        onPress={() => onPress?.()}
      >
        {renderIcon ? renderIcon() : icon && <Icon name={icon} />}
        <span className={css.title}>{title}</span>
        <span className={css.right}>{renderRight ? renderRight() : detail}</span>
        {showArrow && <IconFont name="icon_right" size={20} color="var(--gray)" style={ARROW} />}
      </PressableOpacity>
      {showSeparator && <div className={css.separator} />}
    </div>
  );
}

/** The glyph has room around it, which would keep it off the edge that it belongs to. */
const ARROW = { margin: '0 -5px 0 3px' };

const Icon = ({ name }: { name: GlyphName }) => (
  <IconFont name={name} size={18} color="var(--main)" style={{ marginRight: 8 }} />
);
