// What the accounts need of the app's confirm dialog.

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
