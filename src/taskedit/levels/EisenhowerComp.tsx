// The badge of a quadrant: its numeral on a disc in its colour.
import { useEisenhowerColor, useEisenhowerGreekNumber } from '#tasklist/levelVocabulary.ts';
import css from './EisenhowerComp.module.css';

interface EisenhowerCompProps {
  level: number;
}

export const EisenhowerComp = ({ level }: EisenhowerCompProps) => (
  <span className={css.badge} style={{ background: useEisenhowerColor(level) }} aria-hidden>
    {useEisenhowerGreekNumber(level)}
  </span>
);
