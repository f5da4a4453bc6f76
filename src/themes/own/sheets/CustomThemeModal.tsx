// The sheet in which one colour of a theme is chosen, under miniature screens that wear it at once.
import {
  type ReactNode,
  type Ref,
  type RefObject,
  useImperativeHandle,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { useLayer } from '#platform/screen/layers/layers.ts';
import { Overlay } from '#platform/screen/layers/Overlay.tsx';
import { presenceProps, usePresence, type Ways } from '#platform/screen/motion/Presence.tsx';
import {
  CustomThemePickerContainer,
  useThemeContext,
  useThemePickerContext,
} from '#themes/edited/CustomThemeContainer.tsx';
import { type ColorRole, getColorName } from '#themes/edited/EditedTheme.ts';
import { PreviewCarousel, PreviewType } from '#themes/miniatures/PreviewCarousel.tsx';
import { useDarkScreen } from '#platform/screen/window/useDarkScreen.ts';
import { usePaneSize } from '#ui/controls/PaneSizeProvider.tsx';
import { useWindowClass } from '#ui/controls/useWindowClass.ts';
import { ColorValue } from '#ui/pickers/ColorValue.ts';
import { ColorPanel, ColorSlider } from '#ui/pickers/ZColorPicker.tsx';
import { generateDarkTheme, generateLightTheme } from '#ui/theme/generateTheme.ts';
import { ColorPickerToolBar, useTooBarThemeContext } from './ColorPickerToolBar.tsx';
import css from './CustomThemeModal.module.css';

/**
 * The owner holds this through the ref. Whether the sheet shows is state of the modal, so the
 * owner has no flag to keep in step.
 */
export interface CustomThemeModalHandle {
  /** Opens it for the colour that is selected in the edited theme. */
  show(): void;
  /**
   * Closes the sheet and the hex bar, but neither puts the opening colours back nor calls
   * updateColors. Those steps belong to the sheet's own cancel and save.
   */
  hide(): void;
}

const WAYS: Ways = { in: 'slideInUp', out: 'slideOutDown', inTiming: 320, outTiming: 220 };

/** Stands in a `CustomThemeContainer` and a `TooBarThemeContainer`. */
export function CustomThemeModal({ ref }: { ref: Ref<CustomThemeModalHandle> }) {
  const sheet = useRef<HTMLDivElement>(null);
  const { setShowToolBar } = useTooBarThemeContext();
  const [isShown, setIsShown] = useState(false);
  // Serves as the key of the picker container. The first opening turns it from 0 to 1, the next to
  // 2, and each new key mounts the container and the sheet afresh, so that their initial state is
  // read again.
  const [openings, setOpenings] = useState(0);
  // isShown says what is wanted, isMounted whether the sheet still has to be drawn, which leaves
  // time for it to slide out. The element is passed as a function because the ref is empty until
  // the sheet is mounted.
  const isMounted = usePresence(isShown, () => [sheet.current!], {});
  const show = () => {
    setOpenings((count) => count + 1);
    setIsShown(true);
  };
  // The hex bar's flag lives in a container outside this modal and outlasts the sheet. Left at
  // true, it would bring the bar up at once at the next opening.
  const hide = () => {
    setIsShown(false);
    setShowToolBar(false);
  };
  useImperativeHandle(ref, () => ({ show, hide }));
  // Follows isShown and not isMounted, so it ends as soon as the sheet begins to leave.
  useDarkScreen(isShown);
  return (
    <Overlay isShown={isMounted} isModal={isShown}>
      {/* Each opening begins with the theme as it is now, also while the last one leaves. */}
      <CustomThemePickerContainer key={openings}>
        <ThemeBottomSheet sheet={sheet} isShown={isShown} onCancel={hide} onSave={hide} />
      </CustomThemePickerContainer>
    </Overlay>
  );
}

interface ThemePannelProps {
  /**
   * One object for the panel, the slider, the header's text and the hex bar. Whoever moves it, the
   * others hear of it by subscription.
   */
  colorValue: ColorValue;
  onCancel: () => void;
  onSave: () => void;
}

interface ThemeBottomSheetProps extends Omit<ThemePannelProps, 'colorValue'> {
  /**
   * Created by the modal, because usePresence there needs the element that is drawn here.
   */
  sheet: RefObject<HTMLDivElement | null>;
  isShown: boolean;
}

function ThemeBottomSheet({ sheet, isShown, onCancel, onSave }: ThemeBottomSheetProps) {
  const { submitTheme, selectedColor } = useThemeContext();
  const { colors, updateColors } = useThemePickerContext();
  const { showToolBar, setShowToolBar } = useTooBarThemeContext();
  const { height } = usePaneSize();
  // The colours at the moment of mounting. The setter is left out on purpose of keeping this value
  // fixed: cancel goes back to it however often the colours have changed since.
  const [opening] = useState(colors.current);
  // Built once from the colour of the selected role. A new one on each render would lose its
  // subscribers and the place of the finger.
  const [colorValue] = useState(() => new ColorValue(opening[selectedColor]));
  const isDark = submitTheme.isDark === true;

  // Carries each move of the picker into the colours that the miniatures wear. Most roles change
  // just their own entry, but "main" is the seed of a whole palette: a new main colour sets
  // everything that the dark or the light generator returns for it.
  useLayoutEffect(
    () =>
      colorValue.subscribe((color) => {
        if (selectedColor !== 'main') colors.set({ [selectedColor]: color });
        else colors.set(isDark ? generateDarkTheme(color) : generateLightTheme(color));
      }),
    [colorValue, colors, selectedColor, isDark],
  );

  // The opening colours are set before the sheet closes. After a change of "main" this matters for
  // more than one role, since the generated palette has to be undone as well.
  const cancel = () => {
    colors.set(opening);
    onCancel();
  };
  // updateColors comes first, while the sheet is still the one that was edited; onSave then only
  // closes it.
  const save = () => {
    updateColors();
    onSave();
  };
  // Dismissing the layer counts as cancelling, so it drops the changes just as the cancel button
  // does.
  useLayer(isShown, cancel);
  return (
    <>
      <div
        {...presenceProps(isShown, WAYS, css.sheet, { height })}
        ref={sheet}
        role="dialog"
        aria-modal
        aria-label={getColorName(selectedColor)}
        tabIndex={-1}
      >
        <Stage role={selectedColor} hasWallpaper={Boolean(submitTheme.phoneImg)}>
          {showToolBar && <div className={css.dim} onClick={() => setShowToolBar(false)} />}
        </Stage>
        <ThemePannel colorValue={colorValue} onCancel={cancel} onSave={save} />
      </div>
      <ColorPickerToolBar colorValue={colorValue} />
    </>
  );
}

/** Layout pixels, without the room that the system needs below. */
const PANEL_HEIGHT = 280;
/** Free between the miniatures and the panel. */
const STAGE_FOOT = 30;

interface StageProps {
  role: ColorRole;
  hasWallpaper: boolean;
  /**
   * Laid over the carousel: the dimmed area that closes the hex bar while that is open.
   */
  children: ReactNode;
}

function Stage({ role, hasWallpaper, children }: StageProps) {
  const { height } = usePaneSize();
  const { isExpanded } = useWindowClass();
  const insetTop = useSafeAreaStore(({ top }) => top);
  const insetBottom = useSafeAreaStore(({ bottom }) => bottom);
  // What is left for the miniatures. A pane 800 high with insets of 47 and 34 gives 800 − 280 − 34
  // − 47 − 30 = 409, so the carousel is drawn at 409 / 800, about 0.51. In a very low pane the
  // difference would be negative, and 0 takes its place.
  const room = Math.max(0, height - PANEL_HEIGHT - insetBottom - insetTop - STAGE_FOOT);
  return (
    <div className={css.stage} style={{ paddingTop: insetTop }}>
      <PreviewCarousel data={previewsOf(role, hasWallpaper)} scale={room / height} padHome={isExpanded} />
      {children}
    </div>
  );
}

const { home, week, month, mine, modal, separator, tips, detail } = PreviewType;

/**
 * Only the roles that need particular screens stand here. A role without an entry gets the general
 * list in previewsOf.
 */
const PREVIEWS: Readonly<Partial<Record<ColorRole, readonly PreviewType[]>>> = {
  bgSecondary: [week, modal, month],
  placeholder: [week, modal, month],
  gray: [week, separator, month],
  lightGray: [week, separator, month],
  midGray: [week, modal, home],
  bgTertiary: [week, month, home],
  bgStrong: [home, week, month, mine],
  warn: [week, tips, month],
  tips: [week, tips, month],
  tips2: [week, tips, month],
};

/** The screens on which a colour is seen best. The second one shows first. */
function previewsOf(role: ColorRole, hasWallpaper: boolean): readonly PreviewType[] {
  // Has to come before the table. With a wallpaper, "bg" gives week, detail, home and opens on
  // detail; without one it has no entry and falls to the general list, which opens on home.
  if (role === 'bg' && hasWallpaper) return [week, detail, home];
  return PREVIEWS[role] ?? [week, home, month, mine];
}

/**
 * Changes no theme itself: the panel and the slider move colorValue, to which the sheet listens.
 * The height grows by the bottom inset, so the controls keep their full 280 above the system's
 * area.
 */
function ThemePannel({ colorValue, onCancel, onSave }: ThemePannelProps) {
  const { selectedColor } = useThemeContext();
  const { setShowToolBar } = useTooBarThemeContext();
  const insetBottom = useSafeAreaStore(({ bottom }) => bottom);
  const name = getColorName(selectedColor);
  return (
    <div className={css.panel} style={{ height: PANEL_HEIGHT + insetBottom }}>
      <header className={css.header}>
        <button type="button" className="small" onClick={onCancel}>
          取消
        </button>
        <button type="button" className="small" onClick={() => setShowToolBar(true)}>
          {name} <ColorText colorValue={colorValue} />
        </button>
        <button type="button" className={`small ${css.save}`} onClick={onSave}>
          保存
        </button>
      </header>
      <div className={css.picker} role="group" aria-label={name}>
        <ColorPanel colorValue={colorValue} x="s" y="v" style={{ height: 160, borderRadius: 16 }} />
        <ColorSlider colorValue={colorValue} channel="h" style={{ height: 20 }} />
      </div>
    </div>
  );
}

/** Follows every step of the finger, past React. */
function ColorText({ colorValue }: { colorValue: ColorValue }) {
  const text = useRef<HTMLElement>(null);
  useLayoutEffect(() => {
    // Writes straight into the element, so a moving finger causes no render. The element is
    // rendered without children, which keeps React from overwriting the text.
    const draw = () => {
      text.current!.textContent = colorValue.current();
    };
    // Drawn once before subscribing, so that the text is there before the colour first moves.
    draw();
    return colorValue.subscribe(draw);
  }, [colorValue]);
  return <b ref={text} />;
}
