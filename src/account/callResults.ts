// What the answers to account calls say.
import * as v from 'valibot';
import type { ApiResult } from '#core/api/ApiResult.ts';
import { toast } from '#core/ports.ts';
import { isObjectId } from '#platform/objectdb/objectId.ts';
import type { ObjectId } from '#platform/objectdb/schema.ts';

const account = v.object({
  userId: v.custom<ObjectId>(isObjectId),
  token: v.pipe(v.string(), v.nonEmpty()),
});
export type Account = v.InferOutput<typeof account>;

const BUSINESS_ERROR = '10001';
const UNAUTHORIZED = 401;

/** The account that a sign-in or a registration gives; null when the call failed or gives none. */
export function readAccount({ success, data }: ApiResult): Account | null {
  const read = v.safeParse(account, data);
  return success && read.success ? read.output : null;
}

/** The server said no. No answer, another status and an unreadable one say nothing about the account. */
export const isRefused = ({ success, status, statusCode }: ApiResult): boolean =>
  !success && (status === UNAUTHORIZED || statusCode === BUSINESS_ERROR);

/** Tells the user why a call failed, unless the server client has done so already. */
export function showFailure(result: ApiResult, otherwise: string): void {
  if (isRefused(result) && result.message) return;
  toast.error({ text1: result.errMsg || otherwise });
}
