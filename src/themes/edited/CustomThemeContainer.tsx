// Holds out a theme to a part of the screen, which shows or edits it in place of the active one. What stands in the picker container
// is painted in its colours, as they are being chosen.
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
import { useStores } from '#services/useStores.ts';
import { generateDarkTheme, generateLightTheme } from '#ui/theme/generateTheme.ts';
import type { ColorRole, EditedTheme } from './EditedTheme.ts';
import css from './CustomThemeContainer.module.css';
import { LiveColors } from './LiveColors.ts';

type SetTheme = Dispatch<SetStateAction<EditedTheme>>;

interface ThemeContext {
  submitTheme: EditedTheme;
  setSubmitTheme: SetTheme;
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

/** Another theme or style replaces what is being chosen. Whatever else changes, such as a wallpaper that has just arrived, doesn't. */
const editorKey = ({ _id, isDark }: EditedTheme) => `${_id}:${isDark === true}`;
const previewKey = (theme: EditedTheme) => theme;

interface CustomThemeContainerProps {
  theme: EditedTheme;
  /** Gets what becomes of the theme. Without it nothing is edited here, and every change of the theme shows. */
  setTheme?: SetTheme;
  children: ReactNode;
}

export function CustomThemeContainer({ theme, setTheme, children }: CustomThemeContainerProps) {
  const [selectedColor, setSelectedColor] = useState<ColorRole>('main');
  const context = useMemo(() => {
    const setSubmitTheme = setTheme ?? (() => {});
    const updateThemeMode = (main: string, isDark: boolean) =>
      setSubmitTheme((shown) => ({
        ...shown,
        colors: isDark ? generateDarkTheme(main) : generateLightTheme(main),
      }));
    const keyOf = setTheme ? editorKey : previewKey;
    return { submitTheme: theme, setSubmitTheme, selectedColor, setSelectedColor, updateThemeMode, keyOf };
  }, [theme, setTheme, selectedColor]);
  return <ThemeContext value={context}>{children}</ThemeContext>;
}

interface PickerContext {
  colors: LiveColors;
  /** Keeps the chosen colours in the edited theme. */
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
    const updateColors = () => setSubmitTheme(colors.keepIn);
    return { colors, updateColors };
  }, [colors, setSubmitTheme]);
  return (
    <div ref={ground} className={css.ground}>
      <PickerContext value={context}>{children}</PickerContext>
    </div>
  );
}
