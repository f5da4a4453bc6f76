// A frame around one control of the gallery, under its name in the code.
import type { ReactNode } from 'react';
import css from './Specimen.module.css';

export const Specimens = ({ children }: { children: ReactNode }) => (
  <div className={css.specimens}>{children}</div>
);

interface SpecimenProps {
  name: string;
  /** Layout pixels, for what fills its parent. */
  height?: number;
  children: ReactNode;
}

export const Specimen = ({ name, height, children }: SpecimenProps) => (
  <figure className={css.specimen}>
    <figcaption className={css.name}>{name}</figcaption>
    <div className={css.frame} style={{ height }}>
      {children}
    </div>
  </figure>
);
