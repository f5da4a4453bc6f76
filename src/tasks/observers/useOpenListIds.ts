import { useQuery } from '#core/database/useQuery.ts';
import { UserData } from '#core/schema/UserData.ts';
import { openListIds } from './openListIds.ts';

/** The lists that the user belongs to, own and joined. */
export const useOpenListIds = (): readonly string[] => openListIds(useQuery(UserData));
