// The end of a session whose token the server refuses for good.
import { ApiLogger } from '#core/diagnostics/Logger.ts';
import { session, toast } from '#core/ports.ts';

let isSigningOut = false;

/** Calls that are refused together sign the user out, and tell them so, a single time. */
export async function signOutOnce(): Promise<void> {
  if (isSigningOut) return;
  isSigningOut = true;
  toast.error({ text1: '为您账号安全,请重新登陆' });
  try {
    await session.logoutUser();
  } catch (error) {
    ApiLogger.error('退出登录失败', error);
  } finally {
    isSigningOut = false;
  }
}
