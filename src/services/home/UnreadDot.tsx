// The dot on a button behind which unread messages wait. The button must be positioned.
import { activeObjects } from '#core/records/recordLayer.ts';
import { ListNotification } from '#core/schema/ListNotification.ts';
import { useDatabase, useResults } from '#platform/objectdb/useDatabase.ts';
import { useUser } from '#services/useStores.ts';
import css from './UnreadDot.module.css';

/** `right`: layout pixels from the button's edge. */
export const UnreadDot = ({ right }: { right: number }) =>
  useHasNoReadNoti() && <span className={css.dot} style={{ right }} role="img" aria-label="有未读消息" />;

/** Whether messages wait in the signed-in user's inbox. */
function useHasNoReadNoti(): boolean {
  const messages = activeObjects(useDatabase(), ListNotification);
  const unread = messages.filtered('userId == $0 AND hasRead == $1', useUser()._id, false);
  return useResults(unread).length > 0;
}
