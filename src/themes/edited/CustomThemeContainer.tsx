// Holds a theme for a part of the screen, which shows or edits it in place of the active one. What stands in the picker container is
// painted in its colours.
import {
  createContext,
  type Dispatch,
  type ReactNode,
  type SetStateAction,
  useContext,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import { useStores } from '#shell/services/useStores.ts';
import { generateDarkTheme, generateLightTheme } from '#ui/theme/generateTheme.ts';
import type { ColorRole, EditedTheme } from './EditedTheme.ts';
import css from './CustomThemeContainer.module.css';
import { LiveColors } from './LiveColors.ts';

interface ThemeContext {
  submitTheme: EditedTheme;
  setSubmitTheme: Dispatch<SetStateAction<EditedTheme>>;
  /** The colour that is being chosen. */
  selectedColor: ColorRole;
  setSelectedColor: (role: ColorRole) => void;
  /** Makes all colours anew from the main one. */
  updateThemeMode: (main: string, isDark: boolean) => void;
  /** Tells apart the themes for which the live colours begin anew. */
  keyOf: (theme: EditedTheme) => unknown;
}

const ThemeContext = createContext<ThemeContext | null>(null);

export function useThemeContext(): ThemeContext {
  const context = useContext(ThemeContext);
  if (!context) throw new Error('This hook works only inside a CustomThemeContainer.');
  return context;
}

/** Another theme, wallpaper or style replaces what was edited; colours and opacities don't, or unsaved work would be lost. */
const editorKey = ({ _id, phoneImg, isDark }: EditedTheme) => `${_id}:${phoneImg ?? ''}:${isDark === true}`;
const previewKey = (theme: EditedTheme) => theme;

interface CustomThemeContainerProps {
  initTheme: EditedTheme;
  /** Nothing is edited here: every change of the theme shows. */
  isPreview?: boolean;
  children: ReactNode;
}

export function CustomThemeContainer({ initTheme, isPreview = false, children }: CustomThemeContainerProps) {
  const keyOf = isPreview ? previewKey : editorKey;
  const [given, setGiven] = useState(initTheme);
  const [submitTheme, setSubmitTheme] = useState(initTheme);
  const [selectedColor, setSelectedColor] = useState<ColorRole>('main');
  if (given !== initTheme) {
    setGiven(initTheme);
    if (keyOf(given) !== keyOf(initTheme)) setSubmitTheme(initTheme);
  }
  const context = useMemo(() => {
    const updateThemeMode = (main: string, isDark: boolean) =>
      setSubmitTheme((theme) => ({
        ...theme,
        colors: isDark ? generateDarkTheme(main) : generateLightTheme(main),
      }));
    return { submitTheme, setSubmitTheme, selectedColor, setSelectedColor, updateThemeMode, keyOf };
  }, [submitTheme, selectedColor, keyOf]);
  return <ThemeContext value={context}>{children}</ThemeContext>;
}

interface PickerContext {
  colors: LiveColors;
  /** Keeps the live colours in the edited theme. */
  updateColors: () => void;
}

const PickerContext = createContext<PickerContext | null>(null);

export function useThemePickerContext(): PickerContext {
  const context = useContext(PickerContext);
  if (!context) throw new Error('This hook works only inside a CustomThemePickerContainer.');
  return context;
}

/** Adds no box of its own. */
export function CustomThemePickerContainer({ children }: { children: ReactNode }) {
  const { submitTheme, setSubmitTheme, keyOf } = useThemeContext();
  const stores = useStores();
  const ground = useRef<HTMLDivElement>(null);
  const [colors] = useState(() => new LiveColors(submitTheme, stores.theme));
  const [origin, setOrigin] = useState(submitTheme);
  if (keyOf(origin) !== keyOf(submitTheme)) setOrigin(submitTheme);
  useLayoutEffect(() => colors.show(origin, stores.theme, ground.current!), [colors, origin, stores]);
  const context = useMemo(() => {
    const updateColors = () => setSubmitTheme((theme) => ({ ...theme, colors: colors.current() }));
    return { colors, updateColors };
  }, [colors, setSubmitTheme]);
  return (
    <div ref={ground} className={css.ground}>
      <PickerContext value={context}>{children}</PickerContext>
    </div>
  );
}
