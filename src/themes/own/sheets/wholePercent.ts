// A share of one as whole per cents, which is how themes keep an opacity.

/** Rounded first: 0.29 × 100 is a little less than 29. */
export const wholePercent = (share: number): number => Math.floor(Number((share * 100).toFixed(6)));
