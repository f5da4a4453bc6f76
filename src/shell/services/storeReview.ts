// Moments after which a phone's store may ask for a rating. Only Apple's phones do that from here; everywhere else nothing happens.

type ReviewEvent = 'taskCompleted' | 'posterSaved' | 'sharedToExternal';

export function trackStoreReviewEvent(_event: ReviewEvent): void {}

export async function initStoreReview(): Promise<void> {}

export async function flushStoreReviewPrompt(): Promise<void> {}
