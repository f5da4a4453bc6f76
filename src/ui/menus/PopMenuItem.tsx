// One row of a pop-up menu. A press closes the menu and can be felt.
import { Shared } from '#core/Shared.ts';
import { floatingManager } from '#shell/services/floatingManager.ts';
import { PressableOpacity } from '#ui/controls/PressableOpacity.tsx';
import css from './PopMenu.module.css';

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
