// Stands around a page of the diary. While that is locked, a cover is all that is drawn.
import { observer } from 'mobx-react-lite';
import { type ReactNode, useEffect, useEffectEvent } from 'react';
import { diaryLockStore } from './DiaryLockStore.ts';
import { showPasswordVerifyDialog } from './showPasswordVerifyDialog.tsx';
import { SkiaLockOverlay } from './SkiaLockOverlay.tsx';

interface DiaryGateProps {
  /** Also when the user doesn't give the password. Without it there is nowhere to go back to. */
  onBack?: () => void;
  children: ReactNode;
}

export const DiaryGate = observer(function DiaryGate({ onBack, children }: DiaryGateProps) {
  const unlock = () => showPasswordVerifyDialog({ onSuccess: openDiary, onCancel: onBack });
  const askAtOnce = useEffectEvent(() => {
    if (diaryLockStore.isLocked) unlock();
  });
  useEffect(() => askAtOnce(), []);
  return diaryLockStore.isLocked ? <SkiaLockOverlay onBack={onBack} onUnlock={unlock} /> : children;
});

const openDiary = () => void diaryLockStore.unlock();
