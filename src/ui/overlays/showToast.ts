// How screens tell the user what came of something: short messages over the screen.
import { makeObservable, observableRef, runInAction } from 'mobx';
import type { ToastContent } from '#core/ports.ts';

type ToastKind = 'success' | 'error' | 'info';

export interface Toast {
  id: number;
  kind: ToastKind;
  title: string;
  detail?: string;
  /** False while it is on its way out. */
  isShown: boolean;
}

const MOST_TOASTS = 3;
/** Milliseconds. */
const DURATIONS: Record<ToastKind, number> = { success: 2500, error: 4000, info: 4000 };

/** Three at most, each for its own time. */
export class ToastStore {
  /** The oldest first. */
  toasts: readonly Toast[] = [];
  #count = 0;

  constructor() {
    makeObservable(this, { toasts: observableRef });
  }

  /** The oldest makes room for a fourth. A time of 0 leaves the toast until it is touched. */
  show(kind: ToastKind, { text1 = '', text2, visibilityTime = DURATIONS[kind] }: ToastContent = {}): void {
    const shown = this.toasts.filter(({ isShown }) => isShown);
    if (shown.length === MOST_TOASTS) this.dismiss(shown[0]!.id);
    const id = ++this.#count;
    this.#change([...this.toasts, { id, kind, title: text1, detail: text2, isShown: true }]);
    if (visibilityTime > 0) setTimeout(() => this.dismiss(id), visibilityTime);
  }

  dismiss(id: number): void {
    this.#change(this.toasts.map((toast) => (toast.id === id ? { ...toast, isShown: false } : toast)));
  }

  /** The host reports that a dismissed toast has gone from the screen. */
  forget(id: number): void {
    this.#change(this.toasts.filter((toast) => toast.id !== id));
  }

  #change(toasts: readonly Toast[]): void {
    runInAction(() => {
      this.toasts = toasts;
    });
  }
}

export const toastStore = new ToastStore();

export const showToastSuccess = (content?: ToastContent): void => toastStore.show('success', content);
export const showToastError = (content?: ToastContent): void => toastStore.show('error', content);
export const showToastInfo = (content?: ToastContent): void => toastStore.show('info', content);

/** Tells a user who sent nothing, or blanks alone, that something is missing. True when the text was refused. */
export function refuseEmpty(text: string): boolean {
  const isEmpty = text.trim() === '';
  if (isEmpty) showToastError({ text1: '还没有输入内容哦!' });
  return isEmpty;
}
