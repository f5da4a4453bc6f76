// A switch. It shows the value that it is given, and asks for the other one when it is pressed.
import type { AriaAttributes } from 'react';
import css from './Switch.module.css';

interface SwitchProps extends Pick<AriaAttributes, 'aria-label' | 'aria-labelledby' | 'aria-describedby'> {
  value: boolean;
  onValueChange: (value: boolean) => void;
}

export function Switch({ value, onValueChange, ...names }: SwitchProps) {
  return (
    <button
      type="button"
      role="switch"
      {...names}
      aria-checked={value}
      className={`small ${css.track}`}
      onClick={() => onValueChange(!value)}
    />
  );
}
