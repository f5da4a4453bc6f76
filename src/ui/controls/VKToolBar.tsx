// A thin bar on top of the on-screen keyboard. Like the keyboard it follows the system's colours, not the app's theme.
import type { ReactNode } from 'react';
import { KeyboardFollower } from '#platform/screen/window/KeyboardFollower.tsx';
import { viewport } from '#platform/screen/window/viewport.ts';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { PressableOpacity } from './PressableOpacity.tsx';
import css from './VKToolBar.module.css';

/** What stands at the left takes the bar's colour by itself, icons without a colour of their own included. */
export function VKToolBar({ leftContent }: { leftContent?: ReactNode }) {
  return (
    <KeyboardFollower>
      {/* The text field keeps the focus, else each press on the bar would close the keyboard. */}
      <div className={css.bar} onMouseDown={(event) => event.preventDefault()}>
        <div className={css.left}>{leftContent}</div>
        <PressableOpacity
          className={css.close}
          aria-label="收起键盘"
          onPress={() => viewport.dismissKeyboard()}
        >
          <IconFont name="icon_down" size={22} />
        </PressableOpacity>
      </div>
    </KeyboardFollower>
  );
}
