// The answer to the question whether a repeat rule falls on a day.
export const RepeatHitType = {
  /** The rule has no repeat. */
  unknown: -99,
  /** Before the first day of the series. */
  isEarly: -1,
  /** After its last day. */
  isLate: -2,
  /** Within the series, but not one of its days. */
  noHit: -3,
  isHit: 1,
} as const;
export type RepeatHitType = (typeof RepeatHitType)[keyof typeof RepeatHitType];
