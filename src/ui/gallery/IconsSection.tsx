// All glyphs of the icon font with their names, for the gallery.
import { glyphs, type GlyphName } from '#ui/icons/glyphs.ts';
import { IconFont } from '#ui/icons/IconFont.tsx';
import css from './IconsSection.module.css';

const NAMES = Object.keys(glyphs) as GlyphName[];

export const IconsSection = () => (
  <ul className={css.icons}>
    {NAMES.map((name) => (
      <li key={name}>
        <IconFont name={name} size={18} />
        <IconFont name={name} size={30} />
        <span>{name}</span>
      </li>
    ))}
  </ul>
);
