// A button without a look of its own. It dims while it is pressed, whatever opacity it has.
import type { ComponentProps } from 'react';
import css from './PressableOpacity.module.css';

export interface PressableOpacityProps extends Omit<ComponentProps<'button'>, 'onClick'> {
  onPress?: ComponentProps<'button'>['onClick'];
  /** Of the opacity that the style gives. */
  activeOpacity?: number;
}

export function PressableOpacity({
  onPress,
  activeOpacity = 0.7,
  className = '',
  style: { opacity = 1, ...style } = {},
  ...rest
}: PressableOpacityProps) {
  const opacities = { '--resting-opacity': opacity, '--active-opacity': activeOpacity };
  return (
    <button
      type="button"
      {...rest}
      className={`${css.pressable} ${className}`}
      style={{ ...style, ...opacities }}
      onClick={onPress}
    />
  );
}
