// A setting that is on or off.
import { useId, type AriaAttributes, type CSSProperties } from 'react';
import css from './SwitchCell.module.css';

interface SwitchCellProps {
  title: string;
  subtitle?: string;
  value: boolean;
  /** The caller writes the setting and passes the new value back. */
  onValueChange: (value: boolean) => void;
  /** Gives the first and the last row of a group their corners. */
  style?: CSSProperties;
}

export function SwitchCell({ title, subtitle, value, onValueChange, style }: SwitchCellProps) {
  const id = useId();
  return (
    <div className={css.cell} style={style}>
      <div className={css.text}>
        <div id={`${id}title`} className={css.title}>
          {title}
        </div>
        {subtitle && (
          <div id={`${id}subtitle`} className={css.subtitle}>
            {subtitle}
          </div>
        )}
      </div>
      <Switch
        aria-labelledby={`${id}title`}
        aria-describedby={subtitle ? `${id}subtitle` : undefined}
        value={value}
        onValueChange={onValueChange}
      />
    </div>
  );
}

interface SwitchProps extends Pick<AriaAttributes, 'aria-label' | 'aria-labelledby' | 'aria-describedby'> {
  value: boolean;
  onValueChange: (value: boolean) => void;
}

/** Shows the value that it is given, and asks for the other one when it is pressed. */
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
