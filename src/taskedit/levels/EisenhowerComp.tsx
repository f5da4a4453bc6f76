// The badge of a quadrant: its numeral on a disc in its colour.
import { useEisenhowerColor, useEisenhowerGreekNumber } from '#tasklist/levelVocabulary.ts';
import css from './EisenhowerComp.module.css';

interface EisenhowerCompProps {
  level: number;
  /** Layout pixels. */
  size?: number;
}

export const EisenhowerComp = ({ level, size = 16 }: EisenhowerCompProps) => (
  <span
    className={css.badge}
    style={{ width: size, height: size, fontSize: size * 0.7, background: useEisenhowerColor(level) }}
    aria-hidden
  >
    {useEisenhowerGreekNumber(level)}
  </span>
);
