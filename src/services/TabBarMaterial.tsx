// The surface of a bar that floats over the content: a pill in the colour of the theme's cards.
import type { ComponentProps } from 'react';
import css from './TabBarMaterial.module.css';

export const TabBarMaterial = ({ className = '', ...rest }: ComponentProps<'div'>) => (
  <div {...rest} className={`${css.material} ${className}`} />
);
