// What the app asks the server about reviews. A review itself arrives with the journal, by sync.
import { Api } from '#core/api/Api.ts';
import type { ApiResult } from '#core/api/ApiResult.ts';
import { API_PATHS } from '#core/api/apiPaths.ts';

const api = new Api();

type ReviewLanguage = 'zh' | 'en';

/** That of the device, as far as reviews are written in it. */
function getReviewLang(): ReviewLanguage {
  try {
    const name = Intl.DateTimeFormat().resolvedOptions().locale.toLowerCase();
    return name.startsWith('en') ? 'en' : 'zh';
  } catch {
    return 'zh';
  }
}

interface GenerateRequest {
  periodType?: 'week';
  /** The week's first day, "YYYY-MM-DD". */
  periodKey: string;
  lang?: ReviewLanguage;
}

export const generateReview = ({
  periodType = 'week',
  periodKey,
  lang = getReviewLang(),
}: GenerateRequest): Promise<ApiResult> =>
  api.post(API_PATHS.POST_REVIEW_GENERATE, { periodType, periodKey, lang });

export const markReviewRead = (body: { noteId: string }): Promise<ApiResult> =>
  api.post(API_PATHS.POST_REVIEW_READ, body);

export const restoreReview = (body: { noteId: string }): Promise<ApiResult> =>
  api.post(API_PATHS.POST_REVIEW_RESTORE, body);
