// The confirm dialog: a question with up to two answers.
import type { CSSProperties } from 'react';
import { DialogPlace } from './DialogPlace.ts';

interface DialogContent {
  title?: string;
  detail?: string;
  /** A button shows when it has both its text and its callback. */
  cancelText?: string;
  onPressCancel?: () => void;
  sureText?: string;
  onPressSure?: () => void;
  /** Laid over the look of the button, such as a colour. */
  cancelProps?: CSSProperties;
  sureProps?: CSSProperties;
  /** With `false` the dialog stays open when the user agrees; otherwise it goes first and the callback follows. */
  dismissOnSure?: boolean;
}

export class DialogStore extends DialogPlace<DialogContent> {}
