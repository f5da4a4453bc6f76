// A text field inside a sheet: with `autoFocus` it takes the keyboard shortly after the sheet has come to the front.
import {
  useContext,
  useEffect,
  useImperativeHandle,
  useRef,
  type ComponentProps,
  type RefObject,
} from 'react';
import { TrueSheetFocusContext } from './CommonTrueSheet.tsx';

/** Milliseconds. */
const FOCUS_DELAY = 50;

export function useAutoFocusOnPresent(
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

export function TrueSheetAutoFocusTextInput({ ref, autoFocus = false, ...field }: ComponentProps<'input'>) {
  const input = useRef<HTMLInputElement>(null);
  useImperativeHandle(ref, () => input.current!, []);
  useAutoFocusOnPresent(input, autoFocus, useContext(TrueSheetFocusContext));
  return <input {...field} ref={input} />;
}
