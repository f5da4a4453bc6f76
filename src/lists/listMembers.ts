// Who is in a list, live for components.
import { useMemo } from 'react';
import { activeObjects } from '#core/records/recordLayer.ts';
import { ListMember } from '#core/schema/ListMember.ts';
import { User } from '#core/schema/User.ts';
import { useDatabase, useResults } from '#platform/objectdb/useDatabase.ts';

/** `status` of a member. */
export const MemberStatus = { Creator: 0, Applicant: 1, Joined: 2, Rejected: 3, Left: 4 } as const;

/** Also those who would like to join, and who are no longer in it. By status, and the oldest first. */
export function useMembers(listId: string): ListMember[] {
  const members = useResults(activeObjects(useDatabase(), ListMember).filtered('categoryId == $0', listId));
  return useMemo(
    () =>
      members.items.toSorted((a, b) => a.status - b.status || a.createdAt.getTime() - b.createdAt.getTime()),
    [members],
  );
}

function useJoinedMembers(listId: string): ListMember[] {
  const members = useMembers(listId);
  return useMemo(
    () => members.filter(({ status }) => status === MemberStatus.Creator || status === MemberStatus.Joined),
    [members],
  );
}

/** Whose account has not arrived yet is left out. */
export function useListUsersFromMembers(listId: string): User[] {
  const ids = useJoinedMembers(listId).map(({ userid }) => userid);
  const users = useResults(activeObjects(useDatabase(), User).filtered('_id IN $0', ids)).items;
  return ids.flatMap((id) => users.find(({ _id }) => _id === id) ?? []);
}
