// Draws one glyph of the icon font, as a character of text: by its name, in a size and a colour.
import type { CSSProperties } from 'react';
import { glyphs, type GlyphName } from './glyphs.ts';
import css from './IconFont.module.css';

/** Up to this size the bold outlines are drawn, so that strokes look alike at every size. */
const LARGEST_BOLD = 20;

interface IconFontProps {
  name: GlyphName;
  /** Layout pixels. */
  size: number;
  /** Without one the icon takes the colour of the text around it. */
  color?: string;
  style?: CSSProperties;
  /** What the icon says to a screen reader; leave it out where a text beside the icon says the same. */
  label?: string;
}

export function IconFont({ name, size, color, style, label }: IconFontProps) {
  return (
    <span
      className={css.icon}
      style={{ fontSize: size, fontWeight: size > LARGEST_BOLD ? 400 : 700, color, ...style }}
      role={label === undefined ? undefined : 'img'}
      aria-label={label}
      aria-hidden={label === undefined}
    >
      {String.fromCodePoint(glyphs[name])}
    </span>
  );
}
