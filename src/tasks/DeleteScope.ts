// How much of a recurring series a deletion takes.
export const DeleteScope = {
  This: 'this',
  ThisAndFollowing: 'thisAndFollowing',
  All: 'all',
} as const;
export type DeleteScope = (typeof DeleteScope)[keyof typeof DeleteScope];

/** The numbers that the delete routine goes by. */
export const LEGACY_DELETE_TYPE = { this: 0, all: 1, thisAndFollowing: 2 } as const satisfies Record<
  DeleteScope,
  number
>;
