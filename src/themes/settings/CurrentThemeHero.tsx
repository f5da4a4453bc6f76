// The two themes that the user wears, by day and by night, as live pictures.
import type { Ref } from 'react';
import { MARGIN_16 } from '#core/constants.ts';
import { HomePreview, TABLET_SHAPE } from '#themes/miniatures/HomePreview.tsx';
import { usePaneSize } from '#ui/controls/PaneSizeProvider.tsx';
import { useWindowClass } from '#ui/controls/useWindowClass.ts';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { isTimeFollowingThemeMode, type ThemeMode } from '#ui/theme/ThemeMode.ts';
import type { ThemeRecord } from '#ui/theme/ThemeRecord.ts';
import css from './CurrentThemeHero.module.css';

/**
 * Both themes come from the caller, and nothing is loaded or saved here.
 */
interface CurrentThemeHeroProps {
  ref?: Ref<HTMLDivElement>;
  /**
   * Null draws the empty box that sends the user to the choices below. SetThemePage also passes
   * null when the light slot holds a dark theme.
   */
  lightTheme: ThemeRecord | null;
  darkTheme: ThemeRecord | null;
  lightWarning?: string;
  themeMode: ThemeMode;
}

export const CurrentThemeHero = ({
  ref,
  lightTheme,
  darkTheme,
  lightWarning,
  themeMode,
}: CurrentThemeHeroProps) => (
  <div ref={ref} className={css.slots}>
    <ActiveThemeSlot
      label="浅色"
      theme={lightTheme}
      caption={captionOf(themeMode, 'light')}
      warning={lightWarning}
    />
    <ActiveThemeSlot label="深色" theme={darkTheme} caption={captionOf(themeMode, 'dark')} />
  </div>
);

/**
 * In "auto" and the time-following modes both slots get the same caption, as either theme may come
 * up. Otherwise just the slot named by the mode gets one: "dark" gives the dark slot its text and
 * the light slot undefined. ActiveThemeSlot marks its title with `data-current` whenever the
 * caption is not undefined, so a slot out of use must not get an empty text instead.
 */
function captionOf(mode: ThemeMode, slot: 'light' | 'dark'): string | undefined {
  if (mode === 'auto') return '将随系统';
  if (isTimeFollowingThemeMode(mode)) return '将随时间';
  return mode === slot ? '正在设置' : undefined;
}

/** Layout pixels. */
const GAP = 10;
const WIDEST_PHONE = 200;
const WIDEST_TABLET = 520;
const BORDER = 'color-mix(in srgb, var(--title) 40%, transparent)';

interface ActiveThemeSlotProps {
  label: string;
  theme: ThemeRecord | null;
  caption?: string;
  warning?: string;
}

function ActiveThemeSlot({ label, theme, caption, warning }: ActiveThemeSlotProps) {
  const pane = usePaneSize();
  const { isExpanded } = useWindowClass();
  // Two slots share what the outer margins and the gap leave. With margins of 16, a pane 390 wide
  // gives (390 - 32 - 10) / 2 = 174.
  const half = (pane.width - 2 * MARGIN_16 - GAP) / 2;
  // 174 stays below the phone's limit of 200. An expanded pane of 1200 would give 579 and is held
  // at 520.
  const width = Math.min(half, isExpanded ? WIDEST_TABLET : WIDEST_PHONE);
  const scale = width / pane.width;
  // Used by the empty box alone; the preview is given no height here. On a phone the box keeps the
  // pane's proportions: 390 by 844 at a width of 174 becomes about 377 high.
  const height = isExpanded ? width * TABLET_SHAPE : pane.height * scale;
  return (
    <div className={css.slot} style={{ width }}>
      {theme ? (
        <div className={css.held}>
          <HomePreview
            mTheme={theme}
            scale={scale}
            borderColor={BORDER}
            padDisplayWidth={isExpanded ? width : undefined}
          />
        </div>
      ) : (
        <div className={css.empty} style={{ height }}>
          <IconFont name="icon_add" size={24} />
          去下方选一个
        </div>
      )}
      <h2 className={css.title} data-current={caption !== undefined || undefined}>
        {theme?.title || label}
      </h2>
      <p className={css.caption}>{caption ? `${label} · ${caption}` : label}</p>
      {warning && <p className={css.warning}>{warning}</p>}
    </div>
  );
}
