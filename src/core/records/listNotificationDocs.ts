// Notices in the message inbox.
import { ListNotification } from '#core/schema/ListNotification.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import { activeObjects } from './activeObjects.ts';
import { updateModel } from './recordLayer.ts';

/** Ids that match nothing are passed over. */
export function hasReadListNotiFromIds(ids: readonly string[]): void {
  const notices = activeObjects(currentOwner().realm, ListNotification).filtered('_id IN $0', ids);
  for (const notice of notices.items) updateModel(notice, { hasRead: true });
}
