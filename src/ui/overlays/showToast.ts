// How screens tell the user what came of something.
import type { ToastContent } from '#core/ports.ts';
import { toastStore } from './toastStore.ts';

export const showToastSuccess = (content?: ToastContent): void => toastStore.show('success', content);
export const showToastError = (content?: ToastContent): void => toastStore.show('error', content);
export const showToastInfo = (content?: ToastContent): void => toastStore.show('info', content);
