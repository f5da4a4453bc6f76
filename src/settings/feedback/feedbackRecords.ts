// The user's messages to the makers, as records. The conversation below each stays on the server.
import { updateModel } from '#core/records/recordLayer.ts';
import { Suggestion } from '#core/schema/Suggestion.ts';
import { useQuery } from '#core/screen/useQuery.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import { useResults } from '#platform/objectdb/useDatabase.ts';
import { useUser } from '#services/useStores.ts';

/** Newest first. */
export function useFeedback(): readonly Suggestion[] {
  const own = useQuery(Suggestion).filtered('createdBy == $0', useUser());
  return useResults(own.sorted('createdAt', true)).items;
}

export const hasNewReply = ({ toClient, hasRead }: Suggestion): boolean => toClient && hasRead !== true;

/** Whether the makers have answered something that the user has not looked at since. */
export const useSuggestionNoti = (): boolean => useFeedback().some(hasNewReply);

export function markAsRead(feedback: Suggestion): void {
  currentOwner().realm.write(() => updateModel(feedback, { hasRead: true }));
}
