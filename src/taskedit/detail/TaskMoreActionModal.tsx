// What can be done with a task as a whole, on large tiles.
import { MARGIN_16 } from '#core/constants.ts';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { usePaneSize } from '#ui/controls/PaneSizeProvider.tsx';
import { PressableOpacity } from '#ui/controls/PressableOpacity.tsx';
import type { GlyphName } from '#ui/icons/glyphs.ts';
import { IconFont } from '#ui/icons/IconFont.tsx';
import css from './TaskMoreActionModal.module.css';

interface TaskMoreActionModalProps {
  onDelete: () => void;
  onGiveUp: () => void;
  onShare: () => void;
}

export function TaskMoreActionModal({ onDelete, onGiveUp, onShare }: TaskMoreActionModalProps) {
  const insetBottom = useSafeAreaStore(({ bottom }) => bottom);
  return (
    <div className={css.tiles} style={{ marginBottom: insetBottom }}>
      <Tile image="icon_delete" color="var(--warn)" title="删除" onPress={onDelete} />
      <Tile image="icon_error" color="var(--tips2)" title="放弃" onPress={onGiveUp} />
      <Tile image="icon_share" color="var(--tips)" title="分享" onPress={onShare} />
    </div>
  );
}

interface TileProps {
  image: GlyphName;
  color: string;
  title: string;
  onPress: () => void;
}

function Tile({ image, color, title, onPress }: TileProps) {
  const width = Math.floor((usePaneSize().width - 4 * MARGIN_16) / 3);
  return (
    <PressableOpacity className={css.tile} style={{ height: width / 2 }} onPress={onPress}>
      <IconFont name={image} size={20} color={color} />
      {title}
    </PressableOpacity>
  );
}
