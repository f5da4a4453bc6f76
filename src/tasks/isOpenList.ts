// Whether a list is shared: its creator and at least one who joined.
import { activeObjects } from '#core/records/recordLayer.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import { ListMember } from '#core/schema/ListMember.ts';

export function isOpenList(listId: string | null | undefined): boolean {
  if (!listId) return false;
  const members = activeObjects(currentOwner().realm, ListMember);
  return members.filtered('categoryId == $0 AND (status == 0 OR status == 2)', listId).length > 1;
}
