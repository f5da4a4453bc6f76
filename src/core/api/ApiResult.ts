// What every call to the server resolves to, and how it is read from the server's answer.
import { toast } from '#core/ports.ts';
import { textOf } from '#core/texts.ts';

/** `errCode` when no usable answer came: nothing may be concluded about the account or the data. */
export const NETWORK_FAILURE = 'E_0001';
/** `errCode` when the server refuses the visitor's token. */
export const GUEST_REFUSED = 'E_GUEST_AUTH';

export interface ApiResult {
  success: boolean;
  /** Comes from outside: look before you use it. */
  data?: unknown;
  errCode?: string;
  errMsg?: string;
  /** On failures that the server answered: the HTTP status, and its own code and text. */
  status?: number;
  statusCode?: string;
  message?: string;
  /** This device's clock when the result was made, epoch milliseconds. */
  sysTime: number;
}

export interface Answer {
  /** HTTP status. */
  status: number;
  body: { statusCode: string; message: string; data?: unknown };
}

/** A body that is no JSON object rejects: whatever sent it was not the server. */
export async function parseAnswer(response: Response): Promise<Answer> {
  const body: unknown = await response.json();
  if (typeof body !== 'object' || body === null) throw new TypeError('The answer is no JSON object.');
  const { statusCode, message } = body as Record<string, unknown>;
  return {
    status: response.status,
    body: { ...body, statusCode: textOf(statusCode), message: textOf(message) },
  };
}

export function readAnswer(answer: Answer): ApiResult {
  const { status, body } = answer;
  if (status === 401) return refused(answer);
  if (status !== 200) return { ...noAnswer(body.message), status };
  if (body.statusCode === '10000') {
    return { success: true, data: body.data, errCode: '', errMsg: '', sysTime: Date.now() };
  }
  if (body.statusCode !== '10001') return refused(answer);
  if (body.message !== '') toast.error({ text1: body.message });
  return { ...refused(answer), errMsg: body.message };
}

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
