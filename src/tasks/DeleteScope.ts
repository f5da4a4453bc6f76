// How much of a recurring series a deletion takes.
export const DeleteScope = {
  This: 'this',
  ThisAndFollowing: 'thisAndFollowing',
  All: 'all',
} as const;
export type DeleteScope = (typeof DeleteScope)[keyof typeof DeleteScope];
