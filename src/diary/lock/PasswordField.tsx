// A field for the diary's password, with an eye that shows what was typed.
import { type Ref, useState } from 'react';
import { useSubmitOnEnter } from '#platform/screen/window/useSubmitOnEnter.ts';
import { EyeIcon, EyeOffIcon } from '#ui/icons/outlineIcons.ts';
import css from './PasswordField.module.css';

interface PasswordFieldProps {
  ref?: Ref<HTMLInputElement>;
  value: string;
  /**
   * Also the field's accessible name, since no label element is tied to the input.
   */
  placeholder: string;
  /** What was typed is wrong. */
  isWrong?: boolean;
  /**
   * Gets the bare text, not the event. The field keeps no copy, so the caller must hand it back as
   * `value` or the typing is lost.
   */
  onChange: (password: string) => void;
  onSubmit: () => void;
}

/**
 * Only the masking is kept here. A caller may therefore empty `value` after a wrong password
 * without hiding again what the user chose to see.
 */
export function PasswordField({ ref, value, placeholder, isWrong, onChange, onSubmit }: PasswordFieldProps) {
  const [isMasked, setIsMasked] = useState(true);
  // The icon shows the present state, a crossed-out eye while masked, whereas the button's label
  // names what a press will do.
  const Eye = isMasked ? EyeOffIcon : EyeIcon;
  return (
    <div className={css.field} data-wrong={isWrong || undefined}>
      <input
        {...useSubmitOnEnter(onSubmit)}
        ref={ref}
        type={isMasked ? 'password' : 'text'}
        aria-label={placeholder}
        aria-invalid={isWrong}
        placeholder={placeholder}
        autoComplete="off"
        autoCapitalize="off"
        autoCorrect="off"
        spellCheck={false}
        value={value}
        onChange={({ target }) => onChange(target.value)}
      />
      <button
        type="button"
        className="icon-button"
        aria-label={isMasked ? '显示密码' : '隐藏密码'}
        onClick={() => setIsMasked(!isMasked)}
      >
        <Eye size={20} color="var(--gray)" />
      </button>
    </div>
  );
}
