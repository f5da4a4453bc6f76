// How many reviews a week may have. The server counts them; the devices show what is left.
/** Those that replace an earlier one count too. */
export const REVIEWS_PER_WEEK = 3;

interface Reviewed {
  readonly aiGenerateCount?: number | null;
  readonly aiSummary?: { readonly body?: string } | null;
}

/** Older journals have a review without a count. */
export const countReviews = ({ aiGenerateCount, aiSummary }: Reviewed): number =>
  aiGenerateCount ?? (aiSummary?.body ? 1 : 0);
