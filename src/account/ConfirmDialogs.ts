// What the accounts need of the app's confirm dialog.
import { Shared } from '#core/Shared.ts';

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
}

/** null while nobody's screens are there. */
export function getConfirmDialogs(): ConfirmDialogs | null {
  const stores: { dialogStore?: ConfirmDialogs } | null = Shared.baseStore;
  return stores?.dialogStore ?? null;
}
