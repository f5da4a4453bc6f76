// The button that is held until it has charged. A keyboard or a screen reader only presses it.
import { useRef } from 'react';
import { Shared } from '#core/shared/Shared.ts';
import { usePan } from '#platform/screen/gestures/usePan.ts';
import css from './DrawAgainButton.module.css';

/** Milliseconds; the style charges the button for as long. */
const HOLD = 480;
/** Layout pixels that the finger may stray. */
const SLOP = 32;

type Charge = 'rising' | 'given' | 'spilt';

export function DrawAgainButton({ onPress }: { onPress: () => void }) {
  const button = useRef<HTMLButtonElement>(null);
  const show = (charge: Charge) => {
    button.current!.dataset.charge = charge;
  };
  const give = () => {
    Shared.triggerFeedback('impactMedium');
    onPress();
  };
  usePan(button, {
    hold: HOLD,
    slop: SLOP,
    onStart: give,
    onEnd: () => show('given'),
    onGiveUp: () => show('spilt'),
  });
  return (
    <button
      ref={button}
      type="button"
      className={css.button}
      onPointerDown={() => {
        show('rising');
        Shared.triggerFeedback('impactLight');
      }}
      // A short touch is a click too, but one that counts itself.
      onClick={({ detail }) => detail === 0 && give()}
    >
      <span className={css.pill}>
        <span className={css.charge} />
        <span className={css.label}>✦ 长按 · 唤起流星</span>
      </span>
    </button>
  );
}
