// What all miniature screens stand in: the window at a scale, with the theme's wallpaper, and the tab bar or side panel.
import { type ReactNode, useMemo } from 'react';
import { imgUrlThumb } from '#core/api/imageAddresses.ts';
import { TAB_ICON_LABEL, TAB_ICON_SIZE } from '#core/screen/tabBarMetrics.ts';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { ROUTE_TAB_ICON, tabGlyphMask } from '#services/TabBarGlyph.tsx';
import { useThemeContext } from '#themes/edited/CustomThemeContainer.tsx';
import type { EditedTheme } from '#themes/edited/EditedTheme.ts';
import { usePaneSize } from '#ui/controls/PaneSizeProvider.tsx';
import { SkiaWallpaper } from '#ui/theme/SkiaWallpaper.tsx';
import { getWallpaperBlurRadius, pickWallpaperUri } from '#ui/theme/wallpaper.ts';
import css from './MiniFrame.module.css';

export type MiniLayout = 'phone' | 'pad';

export interface MiniScreenProps {
  /** Of the pane's size. */
  scale: number;
  /** "pad" is that of a wide window. */
  layout?: MiniLayout;
  /** Without one the theme's title colour. */
  borderColor?: string;
}

interface MiniFrameProps extends Omit<MiniScreenProps, 'layout'> {
  /** Without the theme's wallpaper. */
  isPlain?: boolean;
  className?: string;
  children: ReactNode;
}

/**
 * Its content is styled in the measures of the real screen and laid out at the scale. Only to be looked at: what it shows is said
 * by the text beside it.
 */
export function MiniFrame({ scale, borderColor, isPlain = false, className = '', children }: MiniFrameProps) {
  const { submitTheme } = useThemeContext();
  const { width, height } = usePaneSize();
  const unscaled = `${100 / scale}%`;
  return (
    <div
      className={css.frame}
      style={{ width: width * scale, height: height * scale, borderColor }}
      aria-hidden
      data-miniature
    >
      {!isPlain && <MiniBgImgview scale={scale} submitTheme={submitTheme} />}
      <div
        className={`${css.screen} ${className}`}
        style={{ width: unscaled, height: unscaled, transform: `scale(${scale})` }}
      >
        {children}
      </div>
    </div>
  );
}

/** The wallpaper as the app shows it, or nothing. */
function MiniBgImgview({ scale, submitTheme }: { scale: number; submitTheme: EditedTheme }) {
  const { width, height } = usePaneSize();
  const uri = useMemo(() => {
    const address = pickWallpaperUri(submitTheme, width * scale, height * scale);
    return address && imgUrlThumb(address, width * scale);
  }, [submitTheme, width, height, scale]);
  if (!uri) return null;
  const radius = getWallpaperBlurRadius(submitTheme, scale);
  return (
    <div className={css.wallpaper}>
      <SkiaWallpaper uri={uri} blurred={radius > 0} blurAmount={radius} />
      <div className={css.veil} style={{ opacity: 1 - (submitTheme.imgOpacity ?? 80) / 100 }} />
    </div>
  );
}

const TABS = Object.values(ROUTE_TAB_ICON);
type MiniTab = (typeof TABS)[number];

interface MiniPhoneProps extends Omit<MiniScreenProps, 'layout'> {
  tab: MiniTab;
  children: ReactNode;
}

/** A screen below the status bar and above the tab bar. */
export function MiniPhone({ tab, children, ...frame }: MiniPhoneProps) {
  const insetTop = useSafeAreaStore(({ top }) => top);
  const insetBottom = useSafeAreaStore(({ bottom }) => bottom);
  return (
    <MiniFrame {...frame}>
      <div className={css.phone} style={{ paddingTop: insetTop, paddingBottom: insetBottom }}>
        <div className={css.content}>{children}</div>
        <MiniTabbar tab={tab} />
      </div>
    </MiniFrame>
  );
}

/** The search glyph has less room around it. */
const SEARCH_ICON_SIZE = 0.9 * TAB_ICON_SIZE;
const SEARCH = tabGlyphMask('search', false);

/** The older name of the mask: before version 120, Chromium knows no other. In style sheets the build sees to that. */
const Glyph = ({ mask, size }: { mask: string; size: number }) => (
  <span className={css.glyph} style={{ width: size, height: size, WebkitMaskImage: mask }} />
);

const MiniTabbar = ({ tab }: { tab: MiniTab }) => (
  <div className={css.tabbar}>
    <div className={css.pill}>
      {TABS.map((name) => (
        <div key={name} className={css.tab} data-selected={name === tab || undefined}>
          <Glyph mask={tabGlyphMask(name, name === tab)} size={TAB_ICON_SIZE} />
          {TAB_ICON_LABEL[name]}
        </div>
      ))}
    </div>
    <div className={css.search}>
      <Glyph mask={SEARCH} size={SEARCH_ICON_SIZE} />
    </div>
  </div>
);

const PANEL_LABELS: Readonly<Record<MiniTab, string>> = {
  home: '日程',
  week: '周视图',
  month: '月视图',
  mine: '我的',
};

/** A screen of a wide window, beside the panel that takes the tab bar's place. */
export const MiniPadFrame = ({ tab, children, ...frame }: MiniPhoneProps) => (
  <MiniFrame {...frame} className={css.pad}>
    <div className={css.side}>
      <div className={css.panel}>
        {TABS.map((name) => (
          <div key={name} className={css.entry} data-selected={name === tab || undefined}>
            {PANEL_LABELS[name]}
          </div>
        ))}
      </div>
    </div>
    <div className={css.content}>{children}</div>
  </MiniFrame>
);
