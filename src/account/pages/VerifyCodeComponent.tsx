// The fields for a phone number or an e-mail address and for the code that is sent there.
import { observer } from 'mobx-react-lite';
import type { ComponentProps } from 'react';
import type { CodeEntry, ContactType } from '#account/signIn/CodeEntry.ts';
import css from './VerifyCodeComponent.module.css';

type FieldProps = ComponentProps<'input'>;

/**
 * What differs between the two kinds of contact. These are spread first, so attributes written out
 * on the inputs win over them. The contact's placeholder serves as its aria-label too, and so
 * can't be dropped alone. A code sent by e-mail is limited to six characters, while one for a
 * phone has no limit here.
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
 * Holds no state of its own: typing goes to the entry's setters, and the observer draws again when
 * what it reads there changes. While secondsLeft is above 0, the number stands in place of the
 * button, so no further code can be asked for here. A locked entry makes only the contact
 * read-only; the code can still be typed.
 */
export const VerifyCodeComponent = observer(function VerifyCodeComponent({ entry }: { entry: CodeEntry }) {
  const { contact, code } = FIELDS[entry.type];
  return (
    <>
      <input
        {...contact}
        className={css.field}
        aria-label={contact.placeholder}
        value={entry.contact}
        readOnly={entry.isLocked}
        onChange={({ target }) => entry.setContact(target.value)}
      />
      <div className={`${css.field} ${css.code}`}>
        <input
          {...code}
          placeholder="请输入验证码"
          aria-label="请输入验证码"
          autoComplete="one-time-code"
          value={entry.code}
          onChange={({ target }) => entry.setCode(target.value)}
        />
        <div className={css.slot}>
          {entry.secondsLeft > 0 ? (
            entry.secondsLeft
          ) : (
            <button type="button" onClick={() => void entry.requestCode()}>
              获取验证码
            </button>
          )}
        </div>
      </div>
    </>
  );
});
