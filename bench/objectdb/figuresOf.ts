import type { Figure } from '../Figure.ts';
import type { Timing } from './measurePeers.ts';

const OWN = 'Kestova';

/** The own time, and its part of each peer's time that has a limit. */
export function figuresOf(
  label: string,
  timing: Timing,
  limits: Readonly<Record<string, number>> = {},
): Figure[] {
  const { [OWN]: own = Number.NaN, ...others } = timing;
  return [
    { label, value: own, unit: 'ms', others },
    ...Object.entries(limits).map(([peer, atMost]) => ({
      label: `  compared with ${peer}`,
      value: own / timing[peer]!,
      unit: '×',
      atMost,
    })),
  ];
}
