// The card of a pop-up menu; it stacks its rows.
import type { ReactNode } from 'react';
import css from './PopMenu.module.css';

export const PopMenuCard = ({ children }: { children: ReactNode }) => (
  <div className={css.card}>{children}</div>
);
