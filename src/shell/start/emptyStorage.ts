// The last resort for a browser that can't open its storage any more. All that was synchronised comes back with signing in.
import { Api } from '#core/api/Api.ts';
import { API_PATHS } from '#core/api/apiPaths.ts';
import { toast } from '#core/ports.ts';
import { rootNavigation } from '#services/RootRoutes.ts';

/** Outlasts the reload. */
const SIGN_IN_NEXT = 'SIGN_IN_NEXT';

export async function emptyStorage(): Promise<void> {
  const { success } = await new Api().post(API_PATHS.POST_EMPTY_STORAGE, {}, false);
  if (!success) {
    toast.error({ text1: '清空失败，请检查网络后重试' });
    return;
  }
  sessionStorage.setItem(SIGN_IN_NEXT, '1');
  location.reload();
}

/** Once the app has an account again, a visitor's. */
export function signInAfterwards(): void {
  if (sessionStorage.getItem(SIGN_IN_NEXT) === null) return;
  sessionStorage.removeItem(SIGN_IN_NEXT);
  rootNavigation.navigate('LoginPage');
}
