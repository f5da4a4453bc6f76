// Browsers drop what goes beyond the limit of a field without a word, be it pasted, spoken or composed.
import type { CompositionEvent, InputEvent } from 'react';
import { showToastInfo, toastStore } from '#ui/overlays/showToast.ts';

type Field = HTMLInputElement | HTMLTextAreaElement;

const NOTICE = '字数已满';

function tell({ value, maxLength }: Field): void {
  const isFull = maxLength > 0 && value.length >= maxLength;
  const isTold = toastStore.toasts.some(({ title, isShown }) => isShown && title === NOTICE);
  if (isFull && !isTold) showToastInfo({ text1: NOTICE, text2: `最多 ${maxLength} 字，多出的部分不会保留` });
}

/** To be spread on the field. */
export const tellWhenFull = {
  // Letters that are being composed may be more than the characters that come of them.
  onInput({ currentTarget, nativeEvent }: InputEvent<Field>) {
    if (!nativeEvent.isComposing) tell(currentTarget);
  },
  onCompositionEnd: ({ currentTarget }: CompositionEvent<Field>) => tell(currentTarget),
};
