// A centred dialog with any content.
import type { CSSProperties, ReactNode } from 'react';
import { DialogPlace } from './DialogPlace.ts';

interface CustomDialogContent {
  title?: string;
  renderContent: () => ReactNode;
  /** The mark that closes the dialog; shown unless this is `false`. */
  showClose?: boolean;
  /** Laid over the look of the card. */
  contentStyle?: CSSProperties;
  /** Called when the dialog has appeared. */
  onModalShow?: () => void;
}

export class CustomDialogStore extends DialogPlace<CustomDialogContent> {}
