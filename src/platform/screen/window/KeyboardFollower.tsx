// What keeps clear of the on-screen keyboard.
import { type ReactNode, type RefObject, useEffect, useLayoutEffect, useRef } from 'react';
import { viewport } from './viewport.ts';
import css from './KeyboardFollower.module.css';

/**
 * A bar that rides on the keyboard, and waits out of sight below the edge while there is none. It stands at the lower edge of the
 * nearest positioned element, which must reach the window's lower edge.
 */
export function KeyboardFollower({ children }: { children: ReactNode }) {
  const bar = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    const place = () => {
      const { height, overlap } = viewport.keyboard.current();
      bar.current!.inert = height === 0;
      bar.current!.style.transform = height > 0 ? `translateY(${-overlap}px)` : 'translateY(100%)';
    };
    place();
    return viewport.keyboard.subscribe(place);
  }, []);
  return (
    <div ref={bar} className={css.bar}>
      {children}
    </div>
  );
}

/** Keeps the lower edge of a positioned element on the keyboard's upper edge. */
export function useAboveKeyboard(ref: RefObject<HTMLElement | null>): void {
  useLayoutEffect(() => {
    const place = () => {
      if (ref.current) ref.current.style.bottom = `${viewport.keyboard.current().overlap}px`;
    };
    place();
    return viewport.keyboard.subscribe(place);
  }, [ref]);
}

/**
 * Scrolls what is being written above the keyboard when that opens. The scroller's `scroll-padding-bottom` says how much room
 * stays between them.
 */
export function useFieldInSight(scrollerRef: RefObject<HTMLElement | null>): void {
  useEffect(
    () =>
      viewport.keyboard.subscribe(({ height }) => {
        const focused = document.activeElement;
        if (height === 0 || !scrollerRef.current?.contains(focused)) return;
        focused!.scrollIntoView({ block: 'nearest' });
        if (focused instanceof HTMLTextAreaElement) showCaret(focused);
      }),
    [scrollerRef],
  );
}

/** A long text is higher than the page. No browser tells where its caret is, but a copy that ends there is just as high. */
function showCaret(field: HTMLTextAreaElement): void {
  const copy = field.cloneNode() as HTMLTextAreaElement;
  copy.value = field.value.slice(0, field.selectionEnd);
  Object.assign(copy.style, {
    position: 'absolute',
    visibility: 'hidden',
    width: `${field.offsetWidth}px`,
    minHeight: '0',
    height: '0',
  });
  field.after(copy);
  const end = field.offsetTop - field.scrollTop + copy.scrollHeight;
  Object.assign(copy.style, { top: `calc(${end}px - 1lh)`, height: '1lh' });
  copy.scrollIntoView({ block: 'nearest' });
  copy.remove();
}
