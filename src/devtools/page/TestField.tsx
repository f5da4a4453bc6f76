// A line to type into: names, codes and versions, which no keyboard may put right.
import type { ComponentProps } from 'react';
import css from './TestField.module.css';

interface TestFieldProps extends Omit<ComponentProps<'input'>, 'onChange'> {
  placeholder: string;
  value: string;
  onChangeText: (text: string) => void;
}

export const TestField = ({ onChangeText, placeholder, className = '', ...field }: TestFieldProps) => (
  <input
    type="text"
    aria-label={placeholder}
    placeholder={placeholder}
    autoComplete="off"
    autoCorrect="off"
    autoCapitalize="none"
    spellCheck={false}
    {...field}
    className={`${css.field} ${className}`}
    onChange={(event) => onChangeText(event.target.value)}
  />
);
