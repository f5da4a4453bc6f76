// The pill that shows how far a full sync is. The shell mounts it once, after the dialogs.
import { observer } from 'mobx-react-lite';
import { useEffect, useRef } from 'react';
import { MARGIN_16 } from '#core/constants.ts';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { Overlay } from '#platform/screen/layers/Overlay.tsx';
import { syncUpgradeDialogStore } from '#sync/syncUpgradeDialogStore.ts';
import { SharedValueCircle } from './SharedValueCircle.tsx';
import css from './SyncUpgradeDialog.module.css';

export const SyncUpgradeDialog = observer(function SyncUpgradeDialog() {
  return (
    <Overlay isShown={syncUpgradeDialogStore.visible} isAlwaysUsable>
      <Pill />
    </Overlay>
  );
});

/** Milliseconds for which the tick is seen. */
const TIME_FOR_TICK = 800;

const Pill = observer(function Pill() {
  const insetTop = useSafeAreaStore(({ top }) => top);
  const { title, animatedProgress } = syncUpgradeDialogStore;
  const hiding = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => {
    const stay = () => clearTimeout(hiding.current);
    // A ring that fills anew belongs to the next sync, which must keep its pill.
    const endListening = animatedProgress.subscribe(stay);
    return () => {
      endListening();
      stay();
    };
  }, [animatedProgress]);

  const hideSoon = () => {
    syncUpgradeDialogStore.onCompleteCallback?.();
    hiding.current = setTimeout(() => syncUpgradeDialogStore.hide(), TIME_FOR_TICK);
  };
  return (
    <div className={css.layer} style={{ top: insetTop + MARGIN_16 }}>
      <div className={css.pill} role="status">
        {title}
        <SharedValueCircle
          progress={animatedProgress}
          size={22}
          strokeWidth={3}
          onAnimationComplete={hideSoon}
        />
      </div>
    </div>
  );
});
