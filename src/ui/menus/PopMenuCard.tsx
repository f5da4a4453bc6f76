// What a pop-up menu is made of: a card that stacks its rows.
import type { ReactNode } from 'react';
import { Shared } from '#core/shared/Shared.ts';
import { PressableOpacity } from '#ui/controls/PressableOpacity.tsx';
import css from './PopMenuCard.module.css';
import { floatingManager } from './floatingManager.ts';

export const PopMenuCard = ({ children }: { children: ReactNode }) => (
  <div className={css.card}>{children}</div>
);

interface PopMenuItemProps {
  title: string;
  /** Before the title. */
  icon?: ReactNode;
  /** In the upper right corner. */
  badge?: ReactNode;
  color?: string;
  onPress: () => void;
}

/** A press closes the menu and can be felt. */
export const PopMenuItem = ({ title, icon, badge, color, onPress }: PopMenuItemProps) => (
  <PressableOpacity
    className={`flush ${css.item}`}
    data-has-icon={icon !== undefined}
    style={{ color }}
    activeOpacity={0.6}
    onPress={() => {
      floatingManager.hide();
      Shared.triggerFeedback('impactLight');
      onPress();
    }}
  >
    {icon}
    {title}
    {badge}
  </PressableOpacity>
);
