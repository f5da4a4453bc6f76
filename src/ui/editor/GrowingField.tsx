// A text field as high as its text.
import type { ComponentProps } from 'react';
import css from './GrowingField.module.css';
import { SteadyCaret } from './SteadyCaret.tsx';
import { tellWhenFull } from './tellWhenFull.ts';

/** Class and style belong to the box around the text; `--padding` is the room between the two, where a press counts as well. */
export const GrowingField = ({ className = '', style, value, ...field }: ComponentProps<'textarea'>) => (
  <div className={`${css.box} ${className}`} style={style} data-text={value || field.placeholder}>
    <SteadyCaret>
      <textarea rows={1} {...tellWhenFull} {...field} value={value} />
    </SteadyCaret>
  </div>
);
