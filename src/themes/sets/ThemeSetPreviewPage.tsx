// An official pair on four screens, by day and by night, and the button that puts it on.
import { useRef, useState } from 'react';
import { MARGIN_16 } from '#core/constants.ts';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import type { ScreenProps } from '#platform/screen/navigation/ScreenTable.ts';
import { BaseStore } from '#services/BaseStore.ts';
import { NavBar } from '#services/NavBar.tsx';
import type { RootRoutes } from '#services/RootRoutes.ts';
import { screenObserver } from '#services/screenObserver.tsx';
import type { EditedTheme } from '#themes/edited/EditedTheme.ts';
import { WithTheme } from '#themes/edited/WithTheme.tsx';
import { readMarketTheme, type ThemeSet, type ThemeSummary } from '#themes/market/marketReplies.ts';
import { applyOfficialThemeSet, getThemeMarketDetail } from '#themes/market/themeMarket.ts';
import { useAnswer } from '#themes/market/useAnswer.ts';
import { useApplying } from '#themes/market/useApplying.ts';
import { PreviewCarousel, PreviewType } from '#themes/miniatures/PreviewCarousel.tsx';
import { ReadableWidth } from '#ui/controls/ReadableWidth.tsx';
import { useWindowClass } from '#ui/controls/useWindowClass.ts';
import { ZButton } from '#ui/controls/ZButton.tsx';
import { LoadingView } from '#ui/overlays/Loading.tsx';
import css from './ThemeSetPreviewPage.module.css';
import { ALL_SETS, askForSets, useIsWorn } from './useThemeSets.ts';

export const ThemeSetPreviewPage = screenObserver(
  BaseStore,
  function ThemeSetPreviewPage({ navigation, route }: ScreenProps<RootRoutes, 'ThemeSetPreviewPage'>) {
    // undefined while waiting, null when there is nothing to show, otherwise the pair with both
    // themes. The three cases are told apart below, so null must not be treated like undefined, or
    // the loading view would stay for good.
    const preview = useAnswer(route.params.setId, askForPreview);
    // Both themes are already in the answer, so switching only picks the other one and asks the
    // server for nothing.
    const [tone, setTone] = useState<Tone>('light');
    return (
      <div className={css.page}>
        <NavBar
          renderTitleView={() => <h1 className={css.title}>{preview?.set.name || '套装预览'}</h1>}
          renderRightView={() => <ToneSwitch tone={tone} onChange={setTone} />}
        />
        {preview === undefined && <LoadingView />}
        {preview === null && <p className={css.missing}>套装不存在或已下架</p>}
        {preview && (
          <>
            <Screens theme={preview[tone]} />
            <Footer set={preview.set} onApplied={navigation.goBack} />
          </>
        )}
      </div>
    );
  },
  {},
);

/**
 * These words are also the keys of the answer from askForPreview, which is what lets preview[tone]
 * pick the theme.
 */
type Tone = 'light' | 'dark';

/** null when there is no such pair, or the server can't be reached. */
async function askForPreview(setId: string) {
  // The pair is looked up in the full list, as the route brings only its id. An id that isn't in
  // the list ends in null.
  const set = (await askForSets(ALL_SETS)).find(({ _id }) => _id === setId);
  if (!set) return null;
  // Both are asked for at the same time, so the wait is that of the slower one and not the sum. A
  // theme that can't be read is filled in from its summary, so one missing detail doesn't cost the
  // whole preview.
  const [light, dark] = await Promise.all([askForTheme(set.light), askForTheme(set.dark)]);
  return { set, light, dark };
}

/** What the list says about a theme stands in for the theme itself. */
const askForTheme = async (summary: ThemeSummary): Promise<EditedTheme> =>
  readMarketTheme(await getThemeMarketDetail({ themeId: summary._id })) ?? {
    ...summary,
    type: 'official',
    phoneImg: summary.coverImg,
    padImg: null,
    padLandImg: null,
    webImg: null,
    isBlur: false,
    imgBlur: 0,
    imgOpacity: 80,
    cardOpacity: 80,
  };

/**
 * "as const" keeps the tones as the two literal words; as plain strings they wouldn't fit
 * onChange.
 */
const TONES = [
  { tone: 'light', label: '浅色' },
  { tone: 'dark', label: '深色' },
] as const;

const ToneSwitch = ({ tone: shown, onChange }: { tone: Tone; onChange: (tone: Tone) => void }) => (
  <div className={css.tones}>
    {TONES.map(({ tone, label }) => (
      <button key={tone} type="button" aria-pressed={tone === shown} onClick={() => onChange(tone)}>
        {label}
      </button>
    ))}
  </div>
);

/**
 * Must keep the order and the length of SCREEN_NAMES, since a name is tied to its screen by index
 * alone.
 */
const SCREENS = [PreviewType.home, PreviewType.week, PreviewType.month, PreviewType.mine];
const SCREEN_NAMES = ['日程', '周', '月', '我的'];
const SCALE = 0.62;

function Screens({ theme }: { theme: EditedTheme }) {
  const { isExpanded } = useWindowClass();
  const names = useRef<HTMLDivElement>(null);
  // Marked by hand: drawing the page in the middle of a turn would cost a frame.
  const markName = (shown: number) => {
    // The second argument sets or clears the mark, so one pass also removes the old one. With
    // shown = 2 the third name gets it and the other three lose it. The first render marks index 0
    // to match defaultIndex, and as that prop stays the same, later renders leave the marks made
    // here alone.
    for (const [index, name] of [...names.current!.children].entries())
      name.toggleAttribute('data-shown', index === shown);
  };
  return (
    <div className={css.screens}>
      <WithTheme theme={theme}>
        <PreviewCarousel
          data={SCREENS}
          scale={SCALE}
          defaultIndex={0}
          loop={false}
          padHome={isExpanded}
          onIndexChange={markName}
        />
      </WithTheme>
      <div ref={names} className={css.names}>
        {SCREEN_NAMES.map((name, index) => (
          <span key={name} data-shown={index === 0 ? '' : undefined}>
            {name}
          </span>
        ))}
      </div>
    </div>
  );
}

/**
 * A pair that is already worn gets a note in place of the button, so it can't be put on twice.
 */
function Footer({ set, onApplied }: { set: ThemeSet; onApplied: () => void }) {
  const isWorn = useIsWorn();
  // isApplying disables the button, which keeps a second press from starting another request.
  const { isApplying, apply } = useApplying();
  const insetBottom = useSafeAreaStore(({ bottom }) => bottom);
  const putOn = async () => {
    // The request is handed over as a function, so that apply starts it and can follow it from the
    // beginning. The page is left only when apply reports success; otherwise it stays open and the
    // button can be pressed again.
    if (await apply(() => applyOfficialThemeSet(set._id), '套装应用成功')) onApplied();
  };
  return (
    <ReadableWidth style={{ padding: `8px 0 ${insetBottom + MARGIN_16}px` }}>
      {isWorn(set) ? (
        <p className={css.worn}>使用中</p>
      ) : (
        <ZButton title="使用这套" disabled={isApplying} onPress={() => void putOn()} />
      )}
    </ReadableWidth>
  );
}
