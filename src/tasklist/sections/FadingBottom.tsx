// Lets a list fade out behind the bars that cover its lower edge.
import { observer } from 'mobx-react-lite';
import type { CSSProperties, ReactNode } from 'react';
import { useStores } from '#services/useStores.ts';
import { isPhoneWallpaperVisible } from '#ui/theme/wallpaper.ts';
import css from './FadingBottom.module.css';

interface FadingBottomProps {
  /** Height of the bars. */
  bottomInset: number;
  children: ReactNode;
}

/** Layout pixels that the bars still cover of what has almost gone. */
const OVERLAP = 17;

export const FadingBottom = observer(function FadingBottom({ bottomInset, children }: FadingBottomProps) {
  const hasWallpaper = isPhoneWallpaperVisible(useStores().themefull);
  // On plain ground its colour covers the rows, which costs far less for every frame than a mask.
  const way = hasWallpaper ? css.masked : css.covered;
  return (
    <div
      className={`${css.pane} ${bottomInset > 0 ? way : ''}`}
      style={{ '--gone-below': `${bottomInset - OVERLAP}px` } as CSSProperties}
    >
      {children}
    </div>
  );
});
