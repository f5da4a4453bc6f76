// The colours of a theme while somebody chooses them. They lie on an element as its custom properties: all that is drawn in it
// follows at once, and nothing renders.
import type { ThemeColors } from '#core/ports.ts';
import type { Watched } from '#platform/screen/window/useWatched.ts';
import { applyTheme } from '#ui/theme/applyTheme.ts';
import { completeColors, type EditedTheme } from './EditedTheme.ts';

/** Milliseconds without another colour, after which all screens have the last one. */
const REST = 60;

export class LiveColors implements Watched<ThemeColors> {
  #colors: ThemeColors;
  /** Since they began with their theme. */
  #chosen: Partial<ThemeColors> = {};
  #theme: Pick<EditedTheme, 'isDark' | 'cardOpacity'> = { isDark: null, cardOpacity: null };
  #element: HTMLElement | null = null;
  #screens: readonly HTMLElement[] = [];
  #findFirst = (): HTMLElement | null => this.#element;
  /** Those with older colours. Who has waited longest comes first. */
  readonly #waiting = new Set<HTMLElement>();
  #rest: ReturnType<typeof setTimeout> | undefined;
  readonly #listeners = new Set<(colors: ThemeColors) => void>();

  constructor(theme: EditedTheme, fallback: ThemeColors) {
    this.#colors = completeColors(theme.colors, fallback);
  }

  current = (): ThemeColors => this.#colors;

  subscribe = (listener: (colors: ThemeColors) => void): (() => void) => {
    this.#listeners.add(listener);
    return () => this.#listeners.delete(listener);
  };

  /** Another device may have changed the rest of them meanwhile. */
  keepIn = (theme: EditedTheme): EditedTheme => ({
    ...theme,
    colors: { ...this.#colors, ...theme.colors, ...this.#chosen },
  });

  set(changed: Partial<ThemeColors>): void {
    this.#colors = { ...this.#colors, ...changed };
    this.#chosen = { ...this.#chosen, ...changed };
    for (const part of this.#parts()) this.#waiting.add(part);
    this.#paint(this.#findFirst());
    const [next = null] = this.#waiting;
    this.#paint(next);
    clearTimeout(this.#rest);
    if (this.#waiting.size > 0) this.#rest = setTimeout(this.#paintWaiting, REST);
    for (const listener of this.#listeners) listener(this.#colors);
  }

  /** Begins anew with a theme. */
  show(theme: EditedTheme, fallback: ThemeColors, element: HTMLElement): void {
    this.#theme = theme;
    this.#element = element;
    this.set(completeColors(theme.colors, fallback));
    this.#chosen = {};
    this.#paintWaiting();
  }

  /**
   * To paint everything in the element for every step of a finger takes longer than a frame lasts. These screens in it take turns
   * with the rest of it, but for the one that somebody looks at: that one follows every step. Gives back the function that ends it.
   */
  takeTurns(screens: readonly HTMLElement[], findFirst: () => HTMLElement): () => void {
    this.#screens = screens;
    this.#findFirst = findFirst;
    return () => {
      this.#paintWaiting();
      this.#screens = [];
      this.#findFirst = () => this.#element;
    };
  }

  #parts = () => (this.#element ? [this.#element, ...this.#screens] : []);

  #paint(part: HTMLElement | null): void {
    if (!part) return;
    this.#waiting.delete(part);
    applyTheme({ ...this.#theme, colors: this.#colors }, part);
  }

  #paintWaiting = (): void => {
    clearTimeout(this.#rest);
    for (const part of this.#waiting) this.#paint(part);
  };
}
