// Whether the user typed anything at all; if not, tells them so. Blanks count as text.
import { showToastError } from '#ui/overlays/showToast.ts';

export function isTyped(text: string): boolean {
  if (text === '') showToastError({ text1: '还没有输入内容哦!' });
  return text !== '';
}
