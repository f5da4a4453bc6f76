// The fields for a phone number or an e-mail address and for the code that is sent there.
import { observer } from 'mobx-react-lite';
import type { ComponentProps, Ref } from 'react';
import type { CodeEntry, ContactType } from '#account/signIn/CodeEntry.ts';
import css from './VerifyCodeComponent.module.css';

/**
 * Plain input attributes, so that a row of the table can be spread straight onto an input.
 */
type FieldProps = ComponentProps<'input'>;

/**
 * Record demands a row for each contact type, so a new type fails to compile until it has one. The
 * e-mail code is limited to 6 digits on a numeric keyboard; the phone code gets no limit here.
 */
const FIELDS: Record<ContactType, { contact: FieldProps; code: FieldProps }> = {
  phone: {
    contact: {
      placeholder: '请输入手机号',
      inputMode: 'numeric',
      autoComplete: 'tel-national',
      maxLength: 30,
    },
    code: {},
  },
  email: {
    contact: {
      placeholder: '请输入邮箱地址',
      inputMode: 'email',
      autoComplete: 'email',
      autoCapitalize: 'off',
      autoCorrect: 'off',
      spellCheck: false,
      maxLength: 50,
    },
    code: { inputMode: 'numeric', maxLength: 6 },
  },
};

/**
 * Both fields work on the same entry and hold no text of their own. Pages that need focus or
 * another request for the code place the two fields themselves.
 */
export const VerifyCodeComponent = ({ entry }: { entry: CodeEntry }) => (
  <>
    <ContactField entry={entry} />
    <CodeField entry={entry} />
  </>
);

/**
 * The ref is an ordinary prop here, which lets a page focus the input.
 */
interface ContactFieldProps {
  ref?: Ref<HTMLInputElement>;
  entry: CodeEntry;
  /** Also while no code is under way. */
  isFixed?: boolean;
}

/**
 * Controlled by the entry: a keystroke goes to setContact, and the input shows whatever the entry
 * then holds.
 */
export const ContactField = observer(function ContactField({ ref, entry, isFixed }: ContactFieldProps) {
  // Looked up on each render, so a change of mode swaps placeholder, keyboard and length limit
  // together.
  const { contact } = FIELDS[entry.type];
  return (
    <input
      {...contact}
      ref={ref}
      className={css.field}
      aria-label={contact.placeholder}
      value={entry.contact}
      readOnly={isFixed || entry.isLocked}
      onChange={({ target }) => entry.setContact(target.value)}
    />
  );
});

/**
 * The defaults of the optional props suit pages where the entry requests the code by itself; the
 * e-mail binding page replaces wording and request.
 */
interface CodeFieldProps {
  ref?: Ref<HTMLInputElement>;
  entry: CodeEntry;
  placeholder?: string;
  /** Of the button that asks for a code. */
  action?: string;
  /**
   * Stands in for the entry's own requestCode, for a page whose store has to take part in the
   * request.
   */
  onRequest?: () => void;
}

/**
 * The slot beside the input shows either the remaining seconds or the button: at 3 it shows 3, at
 * 0 the button returns. No code can therefore be requested from here during the countdown.
 */
export const CodeField = observer(function CodeField({
  ref,
  entry,
  placeholder = '请输入验证码',
  action = '获取验证码',
  onRequest = () => void entry.requestCode(),
}: CodeFieldProps) {
  // The table's attributes are spread first, so the explicit ones after them win.
  return (
    <div className={`${css.field} ${css.code}`}>
      <input
        {...FIELDS[entry.type].code}
        ref={ref}
        placeholder={placeholder}
        aria-label={placeholder}
        autoComplete="one-time-code"
        value={entry.code}
        onChange={({ target }) => entry.setCode(target.value)}
      />
      <div className={css.slot}>
        {entry.secondsLeft > 0 ? (
          entry.secondsLeft
        ) : (
          <button type="button" onClick={onRequest}>
            {action}
          </button>
        )}
      </div>
    </div>
  );
});
