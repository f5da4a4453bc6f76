// Puts a theme on the screen: as custom properties of the root element, so that no component renders.
import {
  inkOnMain,
  mainAsText,
  makeAccentFillColor,
  makeCardOpacityColor,
  makeFillColor,
  type FillLevel,
  type Surface,
} from './derivedColors.ts';

const LEVELS: readonly FillLevel[] = ['primary', 'secondary', 'tertiary', 'quaternary'];

const toKebabCase = (name: string) => name.replace(/[A-Z]/g, (letter) => `-${letter.toLowerCase()}`);

/** The properties of `tokens.css` that a theme replaces: the style of an element that shows the theme in itself. */
export function themeProperties(theme: Surface): Record<`--${string}`, string> {
  const { colors } = theme;
  return Object.fromEntries([
    ...Object.entries(colors).map(([role, color]) => [`--${toKebabCase(role)}`, color]),
    ['--on-main', inkOnMain(colors.main)],
    ['--main-text', mainAsText(colors)],
    ['--surface', makeCardOpacityColor(theme)],
    ...LEVELS.map((level) => [`--fill-${level}`, makeFillColor(theme, level)]),
    ...LEVELS.map((level) => [`--accent-${level}`, makeAccentFillColor(theme, level)]),
  ]);
}

/** Another element than the root shows a theme inside itself only, as previews do. */
export function applyTheme(theme: Surface, element: HTMLElement = document.documentElement): void {
  element.dataset.theme = theme.isDark ? 'dark' : 'light';
  for (const [name, value] of Object.entries(themeProperties(theme))) element.style.setProperty(name, value);
}
