// All icons with their names, for the gallery: the glyphs of the font, then those drawn as vector pictures.
import * as filledIcons from '#ui/icons/filledIcons.ts';
import { glyphs, type GlyphName } from '#ui/icons/glyphs.ts';
import { IconFont } from '#ui/icons/IconFont.tsx';
import * as outlineIcons from '#ui/icons/outlineIcons.ts';
import css from './IconsSection.module.css';

const SIZES = [18, 30];
const NAMES = Object.keys(glyphs) as GlyphName[];
const VECTOR_ICONS = Object.entries({ ...filledIcons, ...outlineIcons });

export const IconsSection = () => (
  <ul className={css.icons}>
    {NAMES.map((name) => (
      <li key={name}>
        {SIZES.map((size) => (
          <IconFont key={size} name={name} size={size} />
        ))}
        <span>{name}</span>
      </li>
    ))}
    {VECTOR_ICONS.map(([name, VectorIcon]) => (
      <li key={name}>
        {SIZES.map((size) => (
          <VectorIcon key={size} size={size} color="currentColor" />
        ))}
        <span>{name}</span>
      </li>
    ))}
  </ul>
);
