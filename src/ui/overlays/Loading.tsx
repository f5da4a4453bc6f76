// The spinner, and the one overlay with it that blocks the screen while the user waits for the server.
import { useEffect, useState, type CSSProperties } from 'react';
import { Overlay } from '#platform/screen/layers/Overlay.tsx';
import { IconFont } from '#ui/icons/IconFont.tsx';
import css from './Loading.module.css';

interface LoadingOptions {
  showHud?: boolean;
}

let setShown: ((options: LoadingOptions | null) => void) | null = null;

/** The shell mounts it once. */
export function Loading() {
  const [shown, set] = useState<LoadingOptions | null>(null);
  useEffect(() => {
    setShown = set;
    return () => {
      setShown = null;
    };
  }, []);
  return (
    <Overlay isShown={shown !== null} isModal>
      <LoadingView showHud={shown?.showHud} />
    </Overlay>
  );
}

/** Calls are not counted: one `hide` ends any number of them. */
Loading.show = (options: LoadingOptions = {}): void => setShown?.(options);
Loading.hide = (): void => setShown?.(null);

interface LoadingViewProps {
  /** A dark box around the spinner. */
  showHud?: boolean;
  iconSize?: number;
  color?: string;
  style?: CSSProperties;
}

/** For a part of a page or the whole screen. What lies under it takes no touch. */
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
