// A sheet with a few values of one setting to choose from.
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { PressableOpacity } from '#ui/controls/PressableOpacity.tsx';
import { IconFont } from '#ui/icons/IconFont.tsx';
import css from './OptionsSheet.module.css';

interface OptionsSheetProps<Value> {
  title: string;
  /** Below the title. */
  note?: string;
  /** At the right of the title. */
  renderRight?: () => ReactNode;
  options: readonly { value: Value; label: string }[];
  /** Reads the setting, so that the mark follows it. */
  getSelected: () => Value;
  onSelect: (value: Value) => void;
}

export const OptionsSheet = observer(function OptionsSheet<Value>(props: OptionsSheetProps<Value>) {
  const { title, note, renderRight, options, getSelected, onSelect } = props;
  return (
    <div className={css.sheet}>
      <header className={css.header}>
        <h2>{title}</h2>
        {renderRight?.()}
      </header>
      {note && <p className={css.note}>{note}</p>}
      {options.map(({ value, label }) => (
        <PressableOpacity
          key={label}
          className={css.option}
          aria-pressed={value === getSelected()}
          onPress={() => onSelect(value)}
        >
          {label}
          {value === getSelected() && <IconFont name="icon_select" size={18} />}
        </PressableOpacity>
      ))}
    </div>
  );
});
