// From the server's answer to the result of a call.
import { toast } from '#core/ports.ts';
import { textOf } from '#core/textOf.ts';
import { type ApiResult, NETWORK_FAILURE } from './ApiResult.ts';

export interface Answer {
  /** HTTP status. */
  status: number;
  body: { statusCode: string; message: string; data?: unknown };
}

/** A body that is no JSON object rejects: whatever sent it was not the server. */
export async function parseAnswer(response: Response): Promise<Answer> {
  const body: unknown = await response.json();
  // `typeof null` is "object" too, hence the second check.
  if (typeof body !== 'object' || body === null) throw new TypeError('The answer is no JSON object.');
  const { statusCode, message } = body as Record<string, unknown>;
  // The spread stands first so that the two texts replace the raw values; other fields of the body
  // survive and reach the caller through `refused`.
  return {
    status: response.status,
    body: { ...body, statusCode: textOf(statusCode), message: textOf(message) },
  };
}

/**
 * The HTTP status decides before the body's code: a 502 with code 10000 is still a failure. Of the
 * refusals, only 10001 shows its message to the user.
 */
export function readAnswer(answer: Answer): ApiResult {
  const { status, body } = answer;
  if (status === 401) return refused(answer);
  if (status !== 200) return noAnswer(body.message);
  if (body.statusCode === '10000') {
    return { success: true, data: body.data, errCode: '', errMsg: '', sysTime: Date.now() };
  }
  if (body.statusCode !== '10001') return refused(answer);
  if (body.message !== '') toast.error({ text1: body.message });
  return { ...refused(answer), errMsg: body.message };
}

/**
 * The body is spread first, so a `success` or `status` of its own cannot override these.
 */
export const refused = ({ status, body }: Answer): ApiResult => ({
  ...body,
  status,
  success: false,
  sysTime: Date.now(),
});

export const noAnswer = (errMsg = '服务器异常'): ApiResult => ({
  success: false,
  data: {},
  errCode: NETWORK_FAILURE,
  errMsg,
  sysTime: Date.now(),
});
