// Short messages over the screen, for code below the screens.
import { port } from '#platform/port.ts';

export interface ToastContent {
  text1?: string;
  text2?: string;
  /** Milliseconds; absent: the kind's own time. */
  visibilityTime?: number;
}

export const toast = port<{
  error(content: ToastContent): void;
  success(content: ToastContent): void;
  info(content: ToastContent): void;
}>('toast');
