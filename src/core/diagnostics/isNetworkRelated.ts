// Tells a missing or broken network from a fault of the app. What this claims is never reported.
import { NETWORK_FAILURE } from '#core/api/ApiResult.ts';
import { textOf } from '#core/texts.ts';

const PATTERN =
  /network request failed|network error|failed to fetch|timed?\s*out|\babort(ed)?\b|ECONNREFUSED|ECONNRESET|ENOTFOUND|ENETUNREACH|EHOSTUNREACH/i;

export function isNetworkRelated(value: unknown): boolean {
  if (typeof value !== 'object' || value === null) return false;
  const { isNetworkError, errCode, name, message } = value as Record<string, unknown>;
  return (
    isNetworkError === true ||
    errCode === NETWORK_FAILURE ||
    PATTERN.test(`${textOf(name)} ${textOf(message)}`)
  );
}
