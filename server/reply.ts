// The envelope of every answer. The app shows the message of a refusal to the user and no other.
import { randomUUID } from 'node:crypto';

/** JSON that is there already, and enters an answer as it is: to read and write megabytes anew would keep everybody waiting. */
export class WrittenJson {
  readonly bytes: Uint8Array;

  constructor(bytes: Uint8Array) {
    this.bytes = bytes;
  }
}

/** Nobody can guess it, so no text of theirs is taken for it. */
const PLACE = randomUUID();

export function toJson(body: unknown): Buffer<ArrayBuffer> {
  const written: Uint8Array[] = [];
  const leaveOut = (_name: string, value: unknown) => {
    if (!(value instanceof WrittenJson)) return value;
    written.push(value.bytes);
    return PLACE;
  };
  const texts = JSON.stringify(body, leaveOut).split(`"${PLACE}"`);
  const parts = texts.flatMap((text, index) => [Buffer.from(text), ...written.slice(index, index + 1)]);
  return Buffer.concat(parts);
}

export interface Reply {
  status: number;
  body: { statusCode: string; message?: string; data?: unknown };
  headers?: Record<string, string>;
}

export const success = (data: unknown = {}): Reply => ({ status: 200, body: { statusCode: '10000', data } });

export const refuse = (message: string): Reply => ({ status: 200, body: { statusCode: '10001', message } });

/** The app answers this one by renewing its token and, where that is refused too, by signing out. */
export const unauthorized = (): Reply => failure(401, '登录已失效，请重新登录');

/** Anything else that went wrong: the app keeps what it has and may try again. */
export const failure = (status: number, message: string): Reply => ({
  status,
  body: { statusCode: String(status), message },
});
