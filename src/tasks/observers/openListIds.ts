import type { UserData } from '#core/schema/UserData.ts';

const NONE: readonly string[] = [];

/** The lists that the user belongs to, own and joined. */
export const openListIds = ([userData]: Iterable<UserData>): readonly string[] =>
  userData?.openListIds ?? NONE;
