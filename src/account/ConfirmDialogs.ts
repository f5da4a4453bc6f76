// What the accounts need of the app's confirm dialog.
import { Shared } from '#core/shared/Shared.ts';

export interface ConfirmDialog {
  title: string;
  detail: string;
  cancelText: string;
  cancelProps: { color: string };
  onPressCancel: () => void;
  sureText: string;
  sureProps: { color: string };
  onPressSure: () => void;
}

export interface ConfirmDialogs {
  show(dialog: ConfirmDialog): void;
  /** Waits until it disturbs nobody. */
  offer(dialog: ConfirmDialog): Promise<void>;
}

/** Goes on only if the user agrees. Without a signed-in user's screens nothing shows. */
export function askFirst(detail: string, sureText: string, goOn: () => void): void {
  const stores: { dialogStore?: ConfirmDialogs } | null = Shared.baseStore;
  stores?.dialogStore?.show({
    title: '提示',
    detail,
    cancelText: '取消',
    cancelProps: { color: '#999' },
    onPressCancel: () => {},
    sureText,
    sureProps: { color: '#007ff9' },
    onPressSure: goOn,
  });
}
