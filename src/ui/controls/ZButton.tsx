// The one main action of a sheet or page.
import type { CSSProperties } from 'react';
import { PressableOpacity } from './PressableOpacity.tsx';
import css from './ZButton.module.css';

interface ZButtonProps {
  title: string;
  onPress?: () => void;
  disabled?: boolean;
  style?: CSSProperties;
}

export function ZButton({ title, onPress, disabled, style }: ZButtonProps) {
  return (
    <PressableOpacity className={css.button} style={style} disabled={disabled} onPress={onPress}>
      {title}
    </PressableOpacity>
  );
}
