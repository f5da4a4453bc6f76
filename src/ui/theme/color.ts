// Colours as texts: read, measured and changed.

export interface Rgb {
  /** 0 to 255, not rounded. */
  r: number;
  g: number;
  b: number;
}

interface Hsl {
  /** Degrees. */
  h: number;
  /** Percent. */
  s: number;
  l: number;
}

/** Reads three, six or eight hexadecimal digits, with or without "#"; alpha is dropped. Null for anything else. */
export function parseHex(text: string): Rgb | null {
  const written = text.replace('#', '').trim();
  const digits = written.length === 3 ? written.replace(/./g, '$&$&') : written;
  const found = /^([\da-f]{2})([\da-f]{2})([\da-f]{2})([\da-f]{2})?$/i.exec(digits);
  if (!found) return null;
  const [r = 0, g = 0, b = 0] = found.slice(1, 4).map((pair) => parseInt(pair, 16));
  return { r, g, b };
}

/** 0 to 1, of eight digits; fewer are opaque. */
export function alphaOf(text: string): number {
  const digits = text.replace('#', '').trim();
  return digits.length === 8 ? parseInt(digits.slice(6), 16) / 255 : 1;
}

/** For CSS, with its alpha. Colours come from other people too: a browser would ask an address that stands in the place of one. */
export const toCssColor = (text: string | null | undefined): string | undefined =>
  text && parseHex(text) ? `#${text.replace('#', '').trim()}` : undefined;

/** "#RRGGBB" */
export function toHex({ r, g, b }: Rgb): string {
  const pairs = [r, g, b].map((channel) =>
    Math.round(Math.min(255, Math.max(0, channel)))
      .toString(16)
      .padStart(2, '0'),
  );
  return `#${pairs.join('')}`.toUpperCase();
}

export function toHsl(color: Rgb): Hsl {
  const [r, g, b] = [color.r / 255, color.g / 255, color.b / 255];
  const max = Math.max(r, g, b);
  const min = Math.min(r, g, b);
  const range = max - min;
  const l = (max + min) / 2;
  if (range === 0) return { h: 0, s: 0, l: l * 100 };
  const s = range / (l > 0.5 ? 2 - max - min : max + min);
  let sixths = (r - g) / range + 4;
  if (max === r) sixths = (g - b) / range + (g < b ? 6 : 0);
  else if (max === g) sixths = (b - r) / range + 2;
  return { h: sixths * 60, s: s * 100, l: l * 100 };
}

export function fromHsl({ h, s, l }: Hsl): Rgb {
  const lightness = l / 100;
  const chroma = (s / 100) * Math.min(lightness, 1 - lightness);
  const channel = (turn: number) => {
    const k = (turn + h / 30) % 12;
    return 255 * (lightness - chroma * Math.max(-1, Math.min(k - 3, 9 - k, 1)));
  };
  return { r: channel(0), g: channel(8), b: channel(4) };
}

/** Any CSS colour at an alpha of 0 to 1. */
export const withAlpha = (color: string, alpha: number): string =>
  `color-mix(in srgb, ${color} ${Number((alpha * 100).toFixed(2))}%, transparent)`;

function toLinearLight(channel: number): number {
  const c = channel / 255;
  return c <= 0.04045 ? c / 12.92 : ((c + 0.055) / 1.055) ** 2.4;
}

/** WCAG relative luminance, 0 to 1. */
function luminance(color: Rgb): number {
  const [r, g, b] = [toLinearLight(color.r), toLinearLight(color.g), toLinearLight(color.b)];
  return 0.2126 * r + 0.7152 * g + 0.0722 * b;
}

/** WCAG contrast, 1 to 21. */
export function contrast(a: Rgb, b: Rgb): number {
  const [darker = 0, lighter = 0] = [luminance(a), luminance(b)].toSorted((x, y) => x - y);
  return (lighter + 0.05) / (darker + 0.05);
}
