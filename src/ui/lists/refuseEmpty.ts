// Tells a user who sent nothing that something is missing. Blanks count as text.
import { showToastError } from '#ui/overlays/showToast.ts';

/** True when the text was refused. */
export function refuseEmpty(text: string): boolean {
  if (text === '') showToastError({ text1: '还没有输入内容哦!' });
  return text === '';
}
