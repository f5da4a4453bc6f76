// For actions that need a formal account: a visitor is asked to sign in instead.
import { Shared } from '#core/Shared.ts';
import { getConfirmDialogs } from './ConfirmDialogs.ts';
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
    if (showDialog) offerSignIn();
    else openSignInPage();
  };
}

const openSignInPage = (): void => Shared.navigationRef.navigate('LoginPage');

function offerSignIn(): void {
  getConfirmDialogs()?.show({
    title: '提示',
    detail: '此功能需要登录才能使用？',
    cancelText: '取消',
    cancelProps: { color: '#999' },
    onPressCancel: () => {},
    sureText: '去登录',
    sureProps: { color: '#007ff9' },
    onPressSure: openSignInPage,
  });
}
