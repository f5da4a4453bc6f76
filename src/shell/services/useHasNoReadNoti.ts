// Whether messages wait in the signed-in user's inbox.
import { activeObjects } from '#core/records/activeObjects.ts';
import { ListNotification } from '#core/schema/ListNotification.ts';
import { useDatabase } from '#platform/objectdb/useDatabase.ts';
import { useResults } from '#platform/objectdb/useResults.ts';
import { useUser } from './useStores.ts';

export function useHasNoReadNoti(): boolean {
  const messages = activeObjects(useDatabase(), ListNotification);
  // Both conditions must hold, so messages kept for another account don't count. `useUser` throws
  // when nobody is signed in, so this hook belongs below the sign-in.
  const unread = messages.filtered('userId == $0 AND hasRead == $1', useUser()._id, false);
  return useResults(unread).length > 0;
}
