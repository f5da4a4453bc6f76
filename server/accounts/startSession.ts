// A sign-in that the server has accepted. Earlier tokens stay valid: the app may keep the one that it has.
import type { Backend } from '../Backend.ts';

/** Milliseconds that a token is good for. */
export const SESSION = 30 * 24 * 60 * 60_000;

export function startSession(
  backend: Backend,
  account: string,
  now: number,
): { userId: string; token: string } {
  const token = backend.tokens.issue({ account, expiresAt: now + SESSION, viewing: false });
  return { userId: account, token };
}
