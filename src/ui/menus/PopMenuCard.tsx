// What a pop-up menu is made of: a card that stacks its rows.
import type { ReactNode } from 'react';
import { Shared } from '#core/shared/Shared.ts';
import { PressableOpacity } from '#ui/controls/PressableOpacity.tsx';
import css from './PopMenuCard.module.css';
import { floatingManager } from './floatingManager.ts';

export const PopMenuCard = ({ children }: { children: ReactNode }) => (
  <div className={css.card}>{children}</div>
);

/** A press closes the menu and can be felt. */
export const PopMenuItem = ({ title, onPress }: { title: string; onPress: () => void }) => (
  <PressableOpacity
    className={`flush ${css.item}`}
    activeOpacity={0.6}
    onPress={() => {
      floatingManager.hide();
      Shared.triggerFeedback('impactLight');
      onPress();
    }}
  >
    {title}
  </PressableOpacity>
);
