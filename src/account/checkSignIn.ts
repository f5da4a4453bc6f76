// Whether the signed-in account is a visitor's, who is asked to sign in where an action needs a formal one.
import { Shared } from '#core/shared/Shared.ts';
import { askFirst } from './ConfirmDialogs.ts';
import { userStore } from './userStore.ts';

/** Also while the account's record has not arrived: the record of the account before it says nothing of this one. */
export function isCurrentUserGuest(): boolean {
  const { user } = Shared;
  return user?._id !== userStore.qbid || !user.isFormal;
}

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
