// For actions that need a formal account: a visitor is asked to sign in instead.
import { Shared } from '#core/shared/Shared.ts';
import { askFirst } from './ConfirmDialogs.ts';
import { isCurrentUserGuest } from './isCurrentUserGuest.ts';

interface SignInOffer {
  /** Without it, the sign-in page opens at once. */
  showDialog?: boolean;
  /** Runs for a visitor before anything shows. */
  preAction?: () => void;
}

/** The account is looked at when the handler is called, not when it is made. */
export function checkSignIn(
  action: () => unknown,
  { showDialog = true, preAction }: SignInOffer = {},
): () => void {
  return () => {
    if (!isCurrentUserGuest()) {
      action();
      return;
    }
    preAction?.();
    if (showDialog) askFirst('此功能需要登录才能使用？', '去登录', openSignInPage);
    else openSignInPage();
  };
}

const openSignInPage = (): void => Shared.navigationRef.navigate('LoginPage');
