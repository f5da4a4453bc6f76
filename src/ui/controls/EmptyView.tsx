// What a list shows in place of its rows when it has none.
import { observer } from 'mobx-react-lite';
import { useStores } from '#services/useStores.ts';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { isPhoneWallpaperVisible } from '#ui/theme/wallpaper.ts';
import css from './EmptyView.module.css';

interface EmptyViewProps {
  /** Layout pixels, or a part of the room that it is in. */
  height?: number | string;
  tips?: string;
  /** A way to add the first entry from here. */
  onPress?: () => void;
  /** Leaves the theme's wallpaper free. */
  hideOnWallpaper?: boolean;
}

export const EmptyView = observer(function EmptyView({
  height,
  tips = '暂无数据',
  onPress,
  hideOnWallpaper = false,
}: EmptyViewProps) {
  const { themefull } = useStores();
  if (hideOnWallpaper && isPhoneWallpaperVisible(themefull)) return null;
  const content = (
    <>
      <IconFont name="state_empty" size={120} color="var(--bg-strong)" />
      <span>{tips}</span>
    </>
  );
  return onPress ? (
    <button type="button" className={`flush ${css.view}`} style={{ height }} onClick={onPress}>
      {content}
    </button>
  ) : (
    <div className={css.view} style={{ height }}>
      {content}
    </div>
  );
});
