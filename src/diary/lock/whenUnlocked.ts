// What needs an open diary.
import { diaryLockStore } from './DiaryLockStore.ts';
import { showPasswordVerifyDialog } from './showPasswordVerifyDialog.tsx';

/** Does it at once while the diary is open, else after the password; never when the user thinks better of it. */
export function whenUnlocked(action: () => void, onBeforeNavigate?: () => void): void {
  if (diaryLockStore.isLocked) {
    const unlock = async () => {
      await diaryLockStore.unlock();
      action();
    };
    showPasswordVerifyDialog({ onSuccess: () => void unlock(), onBeforeNavigate });
  } else action();
}
