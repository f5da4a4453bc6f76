// A colour that is being chosen. It lives outside React: whoever draws it subscribes, and hears of every step.
import type { Watched } from '#platform/screen/window/useWatched.ts';
import { alphaOf, parseHex, toHex } from '#ui/theme/color.ts';
import { type Hsv, hsvToRgb, rgbToHsv } from './hsv.ts';

export interface Hsva extends Hsv {
  /** Opacity, 0 to 1. */
  a: number;
}

export class ColorValue implements Watched<string> {
  #channels: Readonly<Hsva> = { h: 0, s: 0, v: 0, a: 1 };
  #listeners = new Set<(text: string) => void>();

  constructor(text: string) {
    this.moveTo(text);
  }

  get channels(): Readonly<Hsva> {
    return this.#channels;
  }

  /** "#RRGGBB", with two more digits only below full opacity. */
  current = (): string => textOf(this.#channels);

  subscribe = (listener: (text: string) => void): (() => void) => {
    this.#listeners.add(listener);
    return () => this.#listeners.delete(listener);
  };

  set(changed: Partial<Hsva>): void {
    this.#channels = { ...this.#channels, ...changed };
    const text = this.current();
    for (const listener of this.#listeners) listener(text);
  }

  /** To the colour of a text; one that can't be read changes nothing. */
  moveTo(text: string): void {
    const color = parseHex(text);
    if (!color) return;
    const { h, s, v } = rgbToHsv(color);
    const a = alphaOf(text);
    // A grey has no hue, and black no saturation either: both stay where the user last saw them.
    this.set({ v, a, ...(v > 0 && { s }), ...(v > 0 && s > 0 && { h }) });
  }
}

export function textOf({ a, ...color }: Hsva): string {
  const opacity = Math.round(a * 255);
  const digits = opacity < 255 ? opacity.toString(16).padStart(2, '0').toUpperCase() : '';
  return toHex(hsvToRgb(color)) + digits;
}
