// A page for browser tests: miniature screens in the colours of an edited theme; with "#ring" or "#row" a carousel of them;
// with "#answer" what is known about a theme for which a page asks.
import { useLayoutEffect, useState } from 'react';
import { createRoot } from 'react-dom/client';
import { device } from '#platform/device/device.ts';
import { createMemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import {
  CustomThemeContainer,
  CustomThemePickerContainer,
  useThemeContext,
  useThemePickerContext,
} from '#themes/edited/CustomThemeContainer.tsx';
import type { EditedTheme } from '#themes/edited/EditedTheme.ts';
import { useAnswer } from '#themes/market/useAnswer.ts';
import { HomePreview } from '#themes/miniatures/HomePreview.tsx';
import { MiniMine } from '#themes/miniatures/MiniMine.tsx';
import { MiniMonth } from '#themes/miniatures/MiniMonth.tsx';
import { MiniWeek } from '#themes/miniatures/MiniWeek.tsx';
import { PreviewCarousel, PreviewType } from '#themes/miniatures/PreviewCarousel.tsx';
import { MiniHome } from '#themes/miniatures/MiniHome.tsx';
import { samplePicture } from '#ui/gallery/samplePicture.ts';
import { makeThemeI } from '#ui/theme/ThemeRecord.ts';
import { THEME_BLUE } from '#ui/theme/palettes.ts';
import '#ui/theme/tokens.css';
import '#ui/theme/base.css';

// Filled before anything renders, so that components find a device from their first render on.
device.fill(createMemoryDevice());

const first: EditedTheme = {
  ...makeThemeI(THEME_BLUE),
  _id: 'a',
  phoneImg: samplePicture(0),
};

function Page() {
  // `theme` is what was handed in from outside, `edited` what the container's holders have made of
  // it. The preview below gets only `theme`, so an edit doesn't show there until `show` sets both.
  const [theme, setTheme] = useState(first);
  const [edited, setEdited] = useState(first);
  useLayoutEffect(() => {
    // Bound anew whenever `theme` changes, because it builds on the `theme` of its render. After
    // show({ a }) and a render, show({ b }) keeps a; two calls without a render between them would
    // lose the first.
    handles.show = (changes) => {
      const next = { ...theme, ...changes };
      setTheme(next);
      setEdited(next);
    };
  }, [theme]);
  return (
    <>
      <CustomThemeContainer theme={edited} setTheme={setEdited}>
        <CustomThemePickerContainer>
          <Handles />
          {location.hash ? <Carousel isRing={location.hash === '#ring'} /> : <Screens />}
        </CustomThemePickerContainer>
      </CustomThemeContainer>
      <section aria-label="预览">
        <HomePreview mTheme={theme} scale={0.1} />
      </section>
    </>
  );
}

/**
 * Draws nothing. It has to sit inside both containers, as only there can it read their contexts
 * and pass them on to the test's handles.
 */
function Handles() {
  const { submitTheme } = useThemeContext();
  const { colors, updateColors } = useThemePickerContext();
  useLayoutEffect(() => {
    Object.assign(handles, {
      pick: (main: string) => colors.set({ main }),
      keep: updateColors,
      // A function, not a value, so the test asks at the moment it needs the theme and gets that
      // of the latest commit.
      edited: () => submitTheme,
    });
  }, [submitTheme, colors, updateColors]);
  return null;
}

const SCALE = 0.45;

const Screens = () => (
  <section aria-label="编辑" style={{ display: 'flex', flexWrap: 'wrap' }}>
    <MiniHome scale={SCALE} />
    <MiniWeek scale={SCALE} />
    <MiniMonth scale={SCALE} />
    <MiniMine scale={SCALE} />
  </section>
);

const { home, week, month, mine } = PreviewType;

/**
 * A ring starts at the second screen (index 1) and loops; a row starts at the first and ends at
 * the last. Any hash other than "#ring" and "#answer" gives a row.
 */
const Carousel = ({ isRing }: { isRing: boolean }) => (
  <PreviewCarousel
    data={[home, week, month, mine]}
    scale={0.62}
    defaultIndex={isRing ? 1 : 0}
    loop={isRing}
    onIndexChange={(index) => handles.reported.push(index)}
  />
);

/** Each is answered when the test says so. */
const answers = {
  远山: Promise.withResolvers<string>(),
  潮汐: Promise.withResolvers<string>(),
};
type Asked = keyof typeof answers;
/**
 * Gives the same promise however often an id is asked about. Standing outside the component, the
 * function also stays the same from render to render.
 */
const ask = (id: Asked) => answers[id].promise;

function Answer() {
  const [id, setId] = useState<Asked>('远山');
  useLayoutEffect(() => {
    // Lets the test switch to the other id while the first is still unanswered, and then answer
    // the two in either order.
    handles.askAbout = setId;
  }, []);
  return <output>{useAnswer(id, ask)}</output>;
}

const handles = {
  /** What the carousel reported. */
  reported: [] as number[],
  /** Hands the holders another version of the theme. */
  show: (_changes: Partial<EditedTheme>): void => {},
  /** Changes the live main colour. */
  pick: (_main: string): void => {},
  // The empty functions hold the places until the components mount and put theirs in. With
  // "#answer" the page isn't rendered, so they stay empty.
  keep: (): void => {},
  askAbout: (_id: Asked): void => {},
  // The answer is the id itself, so the output tells whose answer is shown. Answering an id a
  // second time changes nothing.
  answer: (id: Asked): void => answers[id].resolve(id),
  edited: (): EditedTheme => first,
};

declare global {
  interface Window {
    miniatures: typeof handles;
  }
}
window.miniatures = handles;

// Comes last because the effects write to `handles`, which must exist by then.
createRoot(document.getElementById('root')!).render(location.hash === '#answer' ? <Answer /> : <Page />);
