// The whole screen before there is a user. Its colours are fixed: no theme is known yet.
import { useEffect, useState, type ReactNode } from 'react';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { IconFont } from '#ui/icons/IconFont.tsx';
import appIcon from './appIcon.svg';
import css from './InitLoadingScreen.module.css';
import { LoadingView } from './Loading.tsx';

/**
 * Nothing in here starts work or keeps time for it: the caller tells the state through these
 * props, and the screen only derives what to draw.
 */
interface InitLoadingScreenProps {
  isLoading?: boolean;
  message?: string;
  showRetry?: boolean;
  /**
   * Without it no button appears, even when `showRetry` is set.
   */
  onRetry?: () => void;
  /** Stands in the spinner's place. */
  customContent?: ReactNode;
  /**
   * Left out, the footer has no network line, and a missing connection is not taken as a reason to
   * retry.
   */
  networkInfo?: { isConnected: boolean };
}

/** Milliseconds: a short failure offers nothing to press. */
const RETRY_DELAY = 300;

export function InitLoadingScreen({
  isLoading = false,
  message = '正在初始化，请保持网络连接',
  showRetry = false,
  onRetry,
  customContent,
  networkInfo,
}: InitLoadingScreenProps) {
  const insetBottom = useSafeAreaStore(({ bottom }) => bottom);
  // Loading rules the button out. Otherwise the caller's wish or a known lost connection is
  // enough; with no `networkInfo` the comparison is `undefined === false`, so it does not count as
  // offline.
  const canRetry = useLasting(!isLoading && (showRetry || networkInfo?.isConnected === false), RETRY_DELAY);
  return (
    <main className={css.screen}>
      <img className={css.icon} src={appIcon} alt="Kestova" />
      {customContent ?? (isLoading && <Spinner />)}
      {canRetry && onRetry && (
        <button type="button" className={css.retry} onClick={onRetry}>
          点击重试
        </button>
      )}
      <footer className={css.footer} style={{ paddingBottom: insetBottom }}>
        <hr className={css.divider} />
        {networkInfo && (
          <p className={css.network} data-connected={networkInfo.isConnected}>
            {networkInfo.isConnected ? '网络已连接' : '网络未连接'}
          </p>
        )}
        <p className={css.tip}>
          <IconFont name="icon_tips" size={14} />
          {message}
        </p>
      </footer>
    </main>
  );
}

const Spinner = () => (
  <div className={css.spinner}>
    <LoadingView color="#fa90ad" />
  </div>
);

/** True once the condition has held for that long. */
function useLasting(condition: boolean, milliseconds: number): boolean {
  const [hasLasted, setHasLasted] = useState(false);
  // The cleanup runs when the condition ends, so each failure waits its full time: one that lasts
  // 200 of the 300 ms shows no button, and the next starts from zero.
  useEffect(() => {
    if (!condition) return undefined;
    const timer = setTimeout(() => setHasLasted(true), milliseconds);
    return () => {
      clearTimeout(timer);
      setHasLasted(false);
    };
  }, [condition, milliseconds]);
  // `hasLasted` is reset only after the render in which the condition ends; without `condition`
  // here the button would still be drawn in that one.
  return condition && hasLasted;
}
