// Whether a record is there. A deleted one stays in the file, so that its deletion reaches the other devices.

export const DOC_STATUS = {
  NORMAL: 0,
  SOFT_DELETE: 99,
  /** Wins over every other copy, everywhere. */
  HARD_DELETE: 100,
  /** Above it a record counts as deleted. */
  DELETE_THRESHOLD: 90,
} as const;

export const isDeleted = (docStatus: number | null | undefined): boolean =>
  docStatus != null && docStatus > DOC_STATUS.DELETE_THRESHOLD;

/** Every list that a screen shows goes through this filter. */
export const PRESENT = 'docStatus <= 90 OR docStatus == null';
