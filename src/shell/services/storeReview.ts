// Moments that a phone's store or home screen may want to know of: to ask for a rating, or to draw the widgets anew. Only Apple's
// phones do that from here; everywhere else nothing happens.

type ReviewEvent = 'taskCompleted' | 'posterSaved' | 'sharedToExternal';

export function trackStoreReviewEvent(_event: ReviewEvent): void {}

export async function initStoreReview(): Promise<void> {}

export async function flushStoreReviewPrompt(): Promise<void> {}

export async function refreshWidget(): Promise<void> {}
