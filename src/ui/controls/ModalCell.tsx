// A detail row of the date sheet: what it is about, its value, and a way to open or to clear it.
import { IconFont } from '#ui/icons/IconFont.tsx';
import type { GlyphName } from '#ui/icons/glyphs.ts';
import css from './ModalCell.module.css';
import { PressableOpacity } from './PressableOpacity.tsx';

interface ModalCellProps {
  title: string;
  icon: GlyphName;
  detail?: string;
  detailColor?: string;
  onPress?: () => void;
  /** A button that clears the value, in place of the arrow. */
  showDelete?: boolean;
  onPressDelete?: () => void;
}

export function ModalCell(props: ModalCellProps) {
  const { title, icon, detail, detailColor, onPress, showDelete, onPressDelete } = props;
  return (
    <div className={css.cell}>
      <PressableOpacity className={`flush ${css.row}`} onPress={onPress}>
        <IconFont name={icon} size={16} />
        <span className={css.title}>{title}</span>
        <span className={css.detail} style={{ color: detailColor }}>
          {detail}
        </span>
        {!showDelete && <IconFont name="icon_right" size={20} color={detailColor} />}
      </PressableOpacity>
      {showDelete && (
        <PressableOpacity
          className={`flush ${css.clear}`}
          aria-label={`清除${title}`}
          onPress={onPressDelete}
        >
          <IconFont name="icon_error" size={10} color={detailColor} />
        </PressableOpacity>
      )}
    </div>
  );
}
