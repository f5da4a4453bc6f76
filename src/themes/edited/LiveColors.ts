// The colours of a theme while somebody chooses them. They lie on an element as its custom properties: all that is drawn in it
// follows at once, and nothing renders.
import type { ThemeColors } from '#core/ports.ts';
import type { Watched } from '#platform/screen/window/useWatched.ts';
import { applyTheme } from '#ui/theme/applyTheme.ts';
import { completeColors, type EditedTheme } from './EditedTheme.ts';

export class LiveColors implements Watched<ThemeColors> {
  #colors: ThemeColors;
  #theme: Pick<EditedTheme, 'isDark' | 'cardOpacity'> = { isDark: null, cardOpacity: null };
  #element: HTMLElement | null = null;
  readonly #listeners = new Set<(colors: ThemeColors) => void>();

  constructor(theme: EditedTheme, fallback: ThemeColors) {
    this.#colors = completeColors(theme.colors, fallback);
  }

  current = (): ThemeColors => this.#colors;

  subscribe = (listener: (colors: ThemeColors) => void): (() => void) => {
    this.#listeners.add(listener);
    return () => this.#listeners.delete(listener);
  };

  set(changed: Partial<ThemeColors>): void {
    this.#colors = { ...this.#colors, ...changed };
    if (this.#element) applyTheme({ ...this.#theme, colors: this.#colors }, this.#element);
    for (const listener of this.#listeners) listener(this.#colors);
  }

  /** Begins anew with a theme. */
  show(theme: EditedTheme, fallback: ThemeColors, element: HTMLElement): void {
    this.#theme = theme;
    this.#element = element;
    this.set(completeColors(theme.colors, fallback));
  }
}
