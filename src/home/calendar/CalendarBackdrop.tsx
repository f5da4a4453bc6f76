// A month calendar that drops down over a view, to choose its day. "Back" closes it.
import { useRef } from 'react';
import { useLayer } from '#platform/screen/layers/layers.ts';
import { presenceProps, usePresence } from '#platform/screen/motion/Presence.tsx';
import { useIsFocusedNew } from '#platform/screen/navigation/useNavigation.ts';
import type { CalendarMotion } from '#ui/calendar/CalendarMotion.ts';
import css from './CalendarBackdrop.module.css';
import { CalendarContent, type MonthLook } from './CalendarContent.tsx';

/**
 * Shows a calendar panel above a shade and keeps both mounted for as long as the presence hook
 * says so, which lets them move out after `isShown` has turned false. Shade and "back" both end in
 * `onPressBackdrop`, and a picked day goes to `onPressDate`; the owner alone changes `isShown`.
 */
interface CalendarBackdropProps extends MonthLook {
  isShown: boolean;
  motion: CalendarMotion;
  selectedDate: Date;
  onPressDate: (date: Date) => void;
  onPressBackdrop: () => void;
}

export function CalendarBackdrop({
  isShown,
  motion,
  selectedDate,
  onPressDate,
  onPressBackdrop,
  ...look
}: CalendarBackdropProps) {
  const shade = useRef<HTMLButtonElement>(null);
  const panel = useRef<HTMLDivElement>(null);
  // Both elements are handed over in a function, since the refs are filled only once they have
  // been drawn.
  const isMounted = usePresence(isShown, () => [shade.current!, panel.current!], {});
  const isFocused = useIsFocusedNew();
  // On another tab there is nothing to close.
  useLayer(isShown && isFocused, onPressBackdrop);
  // Stays below the hooks, which must run in the same order at each render. While leaving, the
  // room is still drawn but inert.
  if (!isMounted) return null;
  return (
    <div className={css.room} inert={!isShown}>
      <button
        {...presenceProps(isShown, {}, css.shade)}
        ref={shade}
        type="button"
        tabIndex={-1}
        aria-label="关闭日历"
        onClick={onPressBackdrop}
      />
      <div {...presenceProps(isShown, { in: 'slideInDown', out: 'slideOutUp' }, css.panel)} ref={panel}>
        <CalendarContent motion={motion} date={selectedDate} onPressDate={onPressDate} {...look} />
      </div>
    </div>
  );
}
