// What a benchmark measured. The convention for benchmarks is in README.md.

export interface Figure {
  label: string;
  value: number;
  unit: string;
  /** The value must not be above this one. */
  atMost?: number;
  /** The value must not be below this one. */
  atLeast?: number;
  /** The same measured with other programs. */
  others?: Readonly<Record<string, number>>;
}

export interface Bench {
  name: string;
  run(): Promise<Figure[]>;
}

export const isMissed = ({ value, atMost = Infinity, atLeast = -Infinity }: Figure): boolean =>
  !(value <= atMost && value >= atLeast);

export function median(values: readonly number[]): number {
  return values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)]!;
}
