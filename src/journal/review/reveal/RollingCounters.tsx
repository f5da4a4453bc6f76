// The week's numbers, rolling up digit by digit. React draws them once; all motion is CSS with delays.
import type { CSSProperties } from 'react';
import css from './RollingCounters.module.css';
import { DIGIT_STAGGER, type RevealDurations, rollTime } from './RevealTimeline.ts';

interface Counter {
  label: string;
  value: number;
}

interface RollingCountersProps {
  counters: readonly Counter[];
  durations: RevealDurations;
  /** They have moved up and make room for words. */
  isAside: boolean;
}

const DIGITS = Array.from({ length: 10 }, (_, digit) => digit);

export const RollingCounters = ({ counters, durations, isAside }: RollingCountersProps) => (
  <div
    className={css.row}
    data-aside={isAside}
    style={{ '--shift': `${durations.statsShiftMs}ms`, '--roll': `${durations.countMs}ms` } as CSSProperties}
  >
    {counters.map(({ label, value }, place) => {
      const delay = place * durations.countStaggerMs;
      const swell = delay + rollTime(value, durations);
      return (
        <p
          key={label}
          role="img"
          aria-label={`${label} ${value}`}
          style={{ '--delay': `${delay}ms`, '--swell': `${swell}ms` } as CSSProperties}
        >
          <b aria-hidden>
            {Array.from(String(value)).map((digit, index, { length }) => (
              // A digit is its place in the number.
              // oxlint-disable-next-line react/no-array-index-key
              <Reel key={index} digit={Number(digit)} delay={delay + (length - 1 - index) * DIGIT_STAGGER} />
            ))}
          </b>
          <small aria-hidden>{label}</small>
        </p>
      );
    })}
  </div>
);

const Reel = ({ digit, delay }: { digit: number; delay: number }) => (
  <span className={css.reel}>
    <span style={{ '--digit': digit, animationDelay: `${delay}ms` } as CSSProperties}>
      {DIGITS.map((other) => (
        <i key={other}>{other}</i>
      ))}
    </span>
  </span>
);
