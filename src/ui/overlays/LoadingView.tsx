// The spinner, for a part of a page or the whole screen. What lies under it takes no touch.
import type { CSSProperties } from 'react';
import { IconFont } from '#ui/icons/IconFont.tsx';
import css from './LoadingView.module.css';

interface LoadingViewProps {
  /** A dark box around the spinner. */
  showHud?: boolean;
  iconSize?: number;
  color?: string;
  style?: CSSProperties;
}

export function LoadingView({ showHud, iconSize = 50, color = 'var(--main)', style }: LoadingViewProps) {
  return (
    <div className={css.view} style={style} role="progressbar" aria-label="加载中">
      <div className={showHud ? css.hud : undefined}>
        <div className={css.wheel}>
          <IconFont name="icon_loading_2" size={iconSize} color={color} />
        </div>
      </div>
    </div>
  );
}
