import { useQuery } from '#core/screen/useQuery.ts';
import { UserData } from '#core/schema/UserData.ts';

const NONE: readonly string[] = [];

/** The lists that the user belongs to, own and joined. */
export const useOpenListIds = (): readonly string[] => useQuery(UserData).items[0]?.openListIds ?? NONE;
