// A sign-in that the server has accepted. Earlier tokens stay valid: the app may keep the one that it has.
import type { Backend } from '../Backend.ts';

const THIRTY_DAYS = 30 * 24 * 60 * 60_000;

export function startSession(
  backend: Backend,
  account: string,
  now: number,
): { userId: string; token: string } {
  const token = backend.tokens.issue({ account, expiresAt: now + THIRTY_DAYS, viewing: false });
  return { userId: account, token };
}
