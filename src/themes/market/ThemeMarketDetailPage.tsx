// One theme of the server's, to look at and to put on.
import { MARGIN_16 } from '#core/constants.ts';
import { usePref } from '#core/screen/useQuery.ts';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import type { ScreenProps } from '#platform/screen/navigation/ScreenTable.ts';
import { BaseStore } from '#services/BaseStore.ts';
import { NavBar } from '#services/NavBar.tsx';
import type { RootRoutes } from '#services/RootRoutes.ts';
import { screenObserver } from '#services/screenObserver.tsx';
import { ErrorData } from '#themes/ErrorData.tsx';
import { HomePreview } from '#themes/miniatures/HomePreview.tsx';
import { startNewTheme } from '#themes/own/ownThemes.ts';
import { usePaneSize } from '#ui/controls/PaneSizeProvider.tsx';
import { ReadableWidth } from '#ui/controls/ReadableWidth.tsx';
import { useWindowClass } from '#ui/controls/useWindowClass.ts';
import { ZButton } from '#ui/controls/ZButton.tsx';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { type MarketTheme, readMarketTheme } from './marketReplies.ts';
import css from './ThemeMarketDetailPage.module.css';
import { applyOfficialTheme, getThemeMarketDetail } from './themeMarket.ts';
import { useAnswer } from './useAnswer.ts';
import { useApplying } from './useApplying.ts';

export const ThemeMarketDetailPage = screenObserver(
  BaseStore,
  function ThemeMarketDetailPage({ route }: ScreenProps<RootRoutes, 'ThemeMarketDetailPage'>) {
    // askForTheme is declared further down, which works because this line runs only once the page
    // renders.
    const theme = useAnswer(route.params.themeId, askForTheme);
    // null is a finished answer without a usable theme: readMarketTheme gives it for a failed call
    // as well as for a reply that doesn't fit the schema. The comparison is strict because any
    // other empty value has to fall through to the skeleton below.
    if (theme === null) return <ErrorData />;
    return (
      <div className={css.page}>
        <NavBar title="主题预览" />
        {theme ? <ThemeView theme={theme} /> : <ThemeDetailSkeleton />}
      </div>
    );
  },
  {},
);

const askForTheme = async (themeId: string) => readMarketTheme(await getThemeMarketDetail({ themeId }));

/** Of the pane's size. */
const SCALE = 0.78;
/** Layout pixels. */
const WIDEST_TABLET = 720;

function ThemeView({ theme }: { theme: MarketTheme }) {
  const pane = usePaneSize();
  // Only an expanded window gives the preview a display width: the pane less four margins, but at
  // most WIDEST_TABLET. If 900 is left, 720 is used; if 600 is left, it stays 600.
  const { isExpanded } = useWindowClass();
  const { title, category, tags } = theme;
  // The category leads and each label comes once, since the label is also the key of its list
  // item. A null category is filtered out. Category A with the tags B and A gives A, B, and A
  // alone is marked as the category.
  const labels = [...new Set([category, ...tags])].filter(Boolean);
  return (
    <>
      <div className={`scroller flush ${css.content}`} role="region" aria-label="预览" tabIndex={0}>
        <div className={css.held}>
          <HomePreview
            mTheme={theme}
            scale={SCALE}
            padDisplayWidth={isExpanded ? Math.min(pane.width - 4 * MARGIN_16, WIDEST_TABLET) : undefined}
          />
        </div>
        <h2 className={css.title}>{title || '官方主题'}</h2>
        {labels.length > 0 && (
          <ul className={css.labels}>
            {labels.map((label) => (
              <li key={label} data-category={label === category || undefined}>
                {label}
              </li>
            ))}
          </ul>
        )}
      </div>
      <Footer theme={theme} />
    </>
  );
}

function Footer({ theme }: { theme: MarketTheme }) {
  const preference = usePref();
  const { isApplying, apply } = useApplying();
  const insetBottom = useSafeAreaStore(({ bottom }) => bottom);
  // Either slot counts, so a theme that is set just for the dark mode shows as in use too. Without
  // a preference both entries are undefined and match no id, which leaves the button to apply it.
  const isWorn = [preference?.themeId, preference?.darkThemeId].includes(theme._id);
  return (
    <ReadableWidth style={{ padding: `12px 0 ${insetBottom + MARGIN_16}px` }}>
      {isWorn ? (
        <p className={css.worn}>
          <IconFont name="icon_select" size={16} />
          使用中
        </p>
      ) : (
        <ZButton
          title="应用主题"
          style={{ height: 48, borderRadius: 24 }}
          disabled={isApplying}
          onPress={() => void apply(() => applyOfficialTheme(theme._id), '应用成功')}
        />
      )}
      <CustomizeButton theme={theme} />
    </ReadableWidth>
  );
}

function CustomizeButton({ theme }: { theme: MarketTheme }) {
  const { _id: originThemeId, title, colors, isDark, phoneImg, isBlur, imgBlur } = theme;
  const { cardOpacity, imgOpacity } = theme;
  // The fields that a new theme starts from are picked by hand. The market theme's own id goes
  // along as originThemeId and not as _id, and a further field is carried over only if it is added
  // here.
  const look = { title, colors, isDark, phoneImg, isBlur, imgBlur, cardOpacity, imgOpacity };
  return (
    <button
      type="button"
      className={`small ${css.customize}`}
      onClick={() => startNewTheme({ ...look, originThemeId })}
    >
      <IconFont name="icon_palette" size={14} />
      基于此主题自定义
    </button>
  );
}

function ThemeDetailSkeleton() {
  // The first block has the pane's size times SCALE, the same factor that the preview gets: a pane
  // of 400 by 800 gives 312 by 624.
  const { width, height } = usePaneSize();
  return (
    <div className={css.skeleton} role="progressbar" aria-label="加载中">
      <div style={{ width: width * SCALE, height: height * SCALE, borderRadius: 16 }} />
      <div style={{ width: 140, height: 22, borderRadius: 6 }} />
      <div style={{ width: 80, height: 16, borderRadius: 8 }} />
    </div>
  );
}
