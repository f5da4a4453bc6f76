// Stands around words that retell the diary, on a card that leads elsewhere. While the diary is locked they are a smudge, and a tap on
// it asks for the password.
import { observer } from 'mobx-react-lite';
import type { MouseEvent, ReactNode } from 'react';
import { LockIcon } from '#ui/icons/outlineIcons.ts';
import { diaryLockStore } from './DiaryLockStore.ts';
import css from './DiaryWords.module.css';
import { whenUnlocked } from './whenUnlocked.ts';

export const DiaryWords = observer(function DiaryWords({ children }: { children: ReactNode }) {
  return diaryLockStore.isLocked ? <Smudge /> : children;
});

/** None of them the user's. As text, they take the size of those that they stand for. */
const OTHER_WORDS = '这一周的点点滴滴都写在日记里';

/** No button, since the card around it is one. A keyboard gets to the password on the page that the card opens. */
const Smudge = () => (
  <span className={css.cover} role="img" aria-label="日记已锁定" onClick={ask}>
    <LockIcon size={12} color="currentColor" />
    <span className={css.smudge}>{OTHER_WORDS}</span>
  </span>
);

function ask(event: MouseEvent): void {
  event.stopPropagation();
  whenUnlocked(() => {});
}
