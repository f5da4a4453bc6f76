// A text field inside a sheet: with `autoFocus` it takes the keyboard shortly after the sheet has come to the front.
import {
  useContext,
  useEffect,
  useImperativeHandle,
  useLayoutEffect,
  useRef,
  type ComponentProps,
  type RefObject,
} from 'react';
import { isAppleMobile } from '#platform/device/browser/isAppleMobile.ts';
import { tellWhenFull } from '#ui/editor/tellWhenFull.ts';
import { TrueSheetFocusContext, TrueSheetPresentationContext } from './CommonTrueSheet.tsx';

/** Milliseconds. */
const FOCUS_DELAY = 50;

function useAutoFocusOnPresent(
  field: RefObject<HTMLElement | null>,
  isEnabled: boolean,
  presentation: number,
): void {
  useEffect(() => {
    if (!isEnabled || presentation === 0) return undefined;
    const timer = setTimeout(() => field.current?.focus({ preventScroll: true }), FOCUS_DELAY);
    return () => clearTimeout(timer);
  }, [field, isEnabled, presentation]);
}

/**
 * Apple's phones open the keyboard only while a press is handled; from then on, it stays for whichever field is next. React draws the
 * opened sheet in that time, but its field is still below the window: another one stands in.
 */
function useKeyboardFromPress(field: RefObject<HTMLElement | null>, isOpen: boolean): void {
  useLayoutEffect(() => {
    if (!isOpen || !isAppleMobile()) return undefined;
    const standIn = document.createElement('input');
    standIn.style.cssText = 'position: fixed; top: 0; opacity: 0; pointer-events: none';
    standIn.addEventListener('blur', () => standIn.remove());
    field.current!.closest('body > *')!.append(standIn);
    standIn.focus({ preventScroll: true });
    return () => standIn.remove();
  }, [field, isOpen]);
}

export function TrueSheetAutoFocusTextInput({ ref, autoFocus = false, ...field }: ComponentProps<'input'>) {
  const input = useRef<HTMLInputElement>(null);
  useImperativeHandle(ref, () => input.current!, []);
  useAutoFocusOnPresent(input, autoFocus, useContext(TrueSheetFocusContext));
  useKeyboardFromPress(input, useContext(TrueSheetPresentationContext) > 0 && autoFocus);
  return <input {...tellWhenFull} {...field} ref={input} />;
}
