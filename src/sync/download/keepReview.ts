// A review that the server has lost stays on the device, which gives it back after the sync.
import { countReviews } from '#core/records/reviewAllowance.ts';
import { isReviewProperty, Note } from '#core/schema/Note.ts';
import type { SyncedRecord } from '#sync/records/SyncedRecord.ts';

/** The server counts its reviews and never goes back: with fewer than the device and none that is newer, it has lost one. */
const hasLostReview = (incoming: Partial<Note>, stored: Note): boolean =>
  countReviews(incoming) < countReviews(stored) &&
  (incoming.aiGeneratedAt ?? 0) <= (stored.aiGeneratedAt ?? 0);

const isOfReview = (name: string): boolean => isReviewProperty(name) || name === 'aiHasRead';

/** `news`: what of the incoming record is to go over the stored one. */
export function keepReview(
  news: Record<string, unknown>,
  incoming: object,
  stored: SyncedRecord | null,
): Record<string, unknown> {
  if (!(stored instanceof Note) || !hasLostReview(incoming, stored)) return news;
  return Object.fromEntries(Object.entries(news).filter(([name]) => !isOfReview(name)));
}
