// Shows the toasts over everything. The shell mounts it once, at the root.
import { observer } from 'mobx-react-lite';
import { useLayoutEffect, useRef } from 'react';
import { MARGIN_16 } from '#core/constants.ts';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { Overlay } from '#platform/screen/layers/Overlay.tsx';
import { presenceProps, usePresence } from '#platform/screen/motion/Presence.tsx';
import { syncUpgradeDialogStore } from '#sync/syncUpgradeDialogStore.ts';
import { InfoCircleSolidIconFill } from '#ui/icons/filledIcons.ts';
import { circle, filledIcon } from '#ui/icons/vectorIcon.tsx';
import { toastStore, type Toast } from './showToast.ts';
import css from './Toaster.module.css';

/**
 * The success and the error icon both start their path with this disc, so a change here alters the
 * two alike.
 */
const DISC = circle(12, 12, 10);
const ICONS = {
  success: {
    Icon: filledIcon(`${DISC}M10.7 16.6 6.6 12.5 8 11.1l2.7 2.7 5.3-5.3 1.4 1.4Z`),
    color: 'var(--green)',
  },
  error: {
    Icon: filledIcon(
      `${DISC}M8.6 7.2 12 10.6l3.4-3.4 1.4 1.4L13.4 12l3.4 3.4-1.4 1.4L12 13.4l-3.4 3.4-1.4-1.4L10.6 12 7.2 8.6Z`,
    ),
    color: 'var(--warn)',
  },
  info: { Icon: InfoCircleSolidIconFill, color: 'var(--blue)' },
};

/**
 * The overlay stays up while the list holds any toast, also one on its way out. Were it tied to
 * `isShown` instead, the last toast would lose its overlay before it had left.
 */
export const Toaster = observer(function Toaster() {
  const insetTop = useSafeAreaStore(({ top }) => top);
  // The store puts a new array in place for each change, so reading this one property is enough
  // for the observer to redraw.
  const { toasts } = toastStore;
  return (
    <Overlay isShown={toasts.length > 0} isAlwaysUsable>
      <div
        className={css.toasts}
        style={{ top: insetTop + MARGIN_16 }}
        data-below-pill={syncUpgradeDialogStore.visible || undefined}
      >
        {toasts.map((toast) => (
          <ToastCard key={toast.id} {...toast} />
        ))}
      </div>
    </Overlay>
  );
});

/**
 * A touch or the store's timer only turns `isShown` to false. The card stays drawn until
 * `usePresence` reports it gone, and then the effect takes the toast out of the store.
 */
function ToastCard({ id, kind, title, detail, isShown }: Toast) {
  const place = useRef<HTMLDivElement>(null);
  const card = useRef<HTMLDivElement>(null);
  const isMounted = usePresence(isShown, () => [place.current!, card.current!], {});
  // Also one that had to make room before it was ever drawn, and so has no way out
  useLayoutEffect(() => {
    // Without this, dismissed toasts would pile up in the store and its list would never be empty
    // again.
    if (!isMounted) toastStore.forget(id);
  }, [isMounted, id]);
  // Must stay below the hooks, which have to run in every render. The effect above still runs when
  // nothing is drawn, and that is how a toast without a card gets forgotten.
  if (!isMounted) return null;
  const { Icon, color } = ICONS[kind];
  return (
    <div ref={place} className={css.place} data-leaving={!isShown || undefined}>
      <div
        {...presenceProps(isShown, {}, css.card)}
        ref={card}
        role={kind === 'error' ? 'alert' : 'status'}
        onClick={() => toastStore.dismiss(id)}
      >
        <Icon size={20} color={color} />
        <div className={css.text}>
          {title}
          {detail && <p>{detail}</p>}
        </div>
      </div>
    </div>
  );
}
