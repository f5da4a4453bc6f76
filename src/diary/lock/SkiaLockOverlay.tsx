// In place of a page of the diary while that is locked: lines as of text behind frosted glass, none of them the user's.
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { LockIcon } from '#ui/icons/outlineIcons.ts';
import css from './SkiaLockOverlay.module.css';

/** Percent of the width. */
const LINES = [80, 60, 75, 50, 85, 65, 70, 55, 80, 45];

interface SkiaLockOverlayProps {
  /** Without it there is nowhere to go back to. */
  onBack?: () => void;
  onUnlock: () => void;
}

export function SkiaLockOverlay({ onBack, onUnlock }: SkiaLockOverlayProps) {
  const top = useSafeAreaStore((store) => store.top);
  return (
    <div className={css.page} style={{ paddingTop: top }}>
      <div className={css.lines} style={{ top: top + 120 }} aria-hidden>
        {LINES.map((width, index) => (
          <i key={index} style={{ width: `${width}%` }} />
        ))}
      </div>
      <header className={css.bar}>
        {onBack && (
          <button type="button" className="icon-button flush" aria-label="返回" onClick={onBack}>
            <IconFont name="icon_left" size={30} />
          </button>
        )}
      </header>
      <div className={css.gate}>
        <span className={css.lock}>
          <LockIcon size={32} color="#fff" />
        </span>
        <h1>日记已锁定</h1>
        <p>请验证密码后查看</p>
        <button type="button" className={css.unlock} onClick={onUnlock}>
          解锁
        </button>
      </div>
    </div>
  );
}
