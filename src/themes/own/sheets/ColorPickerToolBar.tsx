// The bar in which a colour is typed. It rides on the on-screen keyboard, and like that it follows the system's colours.
import { createContext, type ReactNode, use, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { useLayer } from '#platform/screen/layers/layers.ts';
import { moveFocus } from '#platform/screen/layers/modality.ts';
import { useAboveKeyboard } from '#platform/screen/window/KeyboardFollower.tsx';
import { useSubmitOnEnter } from '#platform/screen/window/useSubmitOnEnter.ts';
import { useThemeContext } from '#themes/edited/CustomThemeContainer.tsx';
import { getColorName, isValidHexColor } from '#themes/edited/EditedTheme.ts';
import { showToastError } from '#ui/overlays/showToast.ts';
import type { ColorValue } from '#ui/pickers/ColorValue.ts';
import css from './ColorPickerToolBar.module.css';

/**
 * Shared by the button in the sheet's header that opens the bar, the dimmed stage that closes it
 * when pressed, and the bar itself.
 */
interface TooBarThemeContext {
  showToolBar: boolean;
  setShowToolBar: (isShown: boolean) => void;
}

/**
 * The default is null, so that a missing container becomes an error in the hook below and not a
 * bar that silently fails to open.
 */
const TooBarThemeContext = createContext<TooBarThemeContext | null>(null);

/** Knows whether the bar shows. The editor stands in it. */
export function TooBarThemeContainer({ children }: { children: ReactNode }) {
  const [showToolBar, setShowToolBar] = useState(false);
  // The object stays the same until the flag flips, so a new render of the container alone doesn't
  // redraw those who read the context.
  const context = useMemo(() => ({ showToolBar, setShowToolBar }), [showToolBar]);
  return <TooBarThemeContext value={context}>{children}</TooBarThemeContext>;
}

export function useTooBarThemeContext(): TooBarThemeContext {
  const context = use(TooBarThemeContext);
  if (!context) throw new Error('This hook works only inside a TooBarThemeContainer.');
  return context;
}

/**
 * HexBar is mounted only while it shows. Each showing therefore starts with the current colour,
 * and closing runs the cleanups of its effects.
 */
export const ColorPickerToolBar = ({ colorValue }: { colorValue: ColorValue }) =>
  useTooBarThemeContext().showToolBar && <HexBar colorValue={colorValue} />;

function HexBar({ colorValue }: { colorValue: ColorValue }) {
  const { selectedColor } = useThemeContext();
  const { setShowToolBar } = useTooBarThemeContext();
  const bar = useRef<HTMLDivElement>(null);
  const field = useRef<HTMLInputElement>(null);
  // Read once, at mounting. Typing changes only this text and the swatch; the colour itself moves
  // when the text is confirmed.
  const [text, setText] = useState(() => digitsOf(colorValue.current()));
  const name = getColorName(selectedColor);

  useAboveKeyboard(bar);
  // The callback closes the bar alone and leaves the sheet beneath it open.
  useLayer(true, () => setShowToolBar(false));
  useLayoutEffect(() => {
    // The function that comes back is the effect's cleanup, so it runs when the bar goes. The
    // field is focused after this call, so that the field ends up with the focus.
    const returnFocus = moveFocus(bar.current!);
    field.current!.focus();
    return returnFocus;
  }, []);
  // Without an on-screen keyboard the picker stays within reach.
  useLayoutEffect(() => colorValue.subscribe((color) => setText(digitsOf(color))), [colorValue]);

  // Both Enter and the button end here. Text that fails the check stays in the field with the bar
  // open, so it can be corrected. The check wants the "#", while moveTo gets the bare digits.
  const confirm = () => {
    if (isValidHexColor(`#${text}`)) {
      colorValue.moveTo(text);
      setShowToolBar(false);
    } else {
      showToastError({ text1: '颜色错误', text2: '请输入6位颜色值,颜色不能含有透明值' });
    }
  };
  return (
    <section ref={bar} className={css.bar} aria-label={name}>
      {name}:
      <span className={css.swatch} style={{ background: `#${text}` }} />
      #
      <input
        {...useSubmitOnEnter(confirm)}
        ref={field}
        className={css.field}
        aria-label={name}
        value={text}
        onChange={(event) => setText(event.target.value)}
        maxLength={6}
        enterKeyHint="done"
        autoCapitalize="characters"
        autoComplete="off"
        autoCorrect="off"
        spellCheck={false}
      />
      <button type="button" className={`flush ${css.done}`} onClick={confirm}>
        完成
      </button>
    </section>
  );
}

/**
 * "#1A2B3C" becomes "1A2B3C". The first character is dropped whatever it is, so the colour must
 * begin with "#".
 */
const digitsOf = (color: string) => color.slice(1);
