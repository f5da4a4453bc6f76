// The envelope of every answer. The app shows the message of a refusal to the user and no other.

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
