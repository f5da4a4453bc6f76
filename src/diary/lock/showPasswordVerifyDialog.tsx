// Asks for the diary's password. What a right one is good for is up to the caller.
import { createRef, type RefObject, useState } from 'react';
import { Shared } from '#core/shared/Shared.ts';
import { viewport } from '#platform/screen/window/viewport.ts';
import { rootNavigation } from '#services/RootRoutes.ts';
import { ConfirmButton, PasswordCard, PasswordError } from './PasswordCard.tsx';
import { PasswordField } from './PasswordField.tsx';
import { passwordService } from './passwordService.ts';
import css from './showPasswordVerifyDialog.module.css';

interface PasswordQuestion {
  onSuccess: () => void;
  onCancel?: () => void;
  /** Before a user who has forgotten the password is led to the e-mail check. */
  onBeforeNavigate?: () => void;
}

/**
 * Resolves nothing and returns at once; the answer comes through the callbacks. Without a base
 * store no dialog appears and none of them is called.
 */
export function showPasswordVerifyDialog({ onSuccess, onCancel, onBeforeNavigate }: PasswordQuestion): void {
  const dialog = Shared.baseStore?.customDialogStore;
  // Made out here because two sides share it: the content attaches the input, and `onModalShow`
  // focuses it once the dialog is shown.
  const field = createRef<HTMLInputElement>();
  // Every answer given in the content passes through here. The dialog is told to hide first, so
  // that a callback which navigates or opens something else doesn't do so beneath it. Without a
  // callback, hiding is all that happens.
  const end = (next?: () => void) => {
    dialog?.hide();
    next?.();
  };
  dialog?.show({
    label: '日记已锁定',
    showClose: false,
    onClose: onCancel,
    contentStyle: { padding: 0, borderRadius: 'var(--s-16)' },
    onModalShow: () => field.current?.focus(),
    renderContent: () => (
      <PasswordVerifyContent
        field={field}
        onSuccess={() => end(onSuccess)}
        onCancel={() => end(onCancel)}
        onForgotPassword={() =>
          end(() => {
            // Runs after the hiding and before the navigation, the last moment for the caller to
            // clear its own things away. Neither `onSuccess` nor `onCancel` is called on this
            // path.
            onBeforeNavigate?.();
            rootNavigation.navigate('EmailVerifyPage', { mode: 'reset' });
          })
        }
      />
    ),
  });
}

interface PasswordVerifyContentProps {
  field: RefObject<HTMLInputElement | null>;
  onSuccess: () => void;
  onCancel: () => void;
  onForgotPassword: () => void;
}

/**
 * Only tells whether the password is right. It neither unlocks the store nor closes the dialog,
 * both of which lie with the callbacks it is given.
 */
function PasswordVerifyContent({ field, onSuccess, onCancel, onForgotPassword }: PasswordVerifyContentProps) {
  const [password, setPassword] = useState('');
  const [error, setError] = useState('');

  const confirm = async () => {
    viewport.dismissKeyboard();
    // Blank input gets a message of its own and is never hashed. Anything else is verified exactly
    // as typed, so 'abcd ' doesn't pass for 'abcd'.
    if (password.trim() === '') setError('请输入密码');
    else if (await passwordService.verifyPassword(password)) onSuccess();
    else {
      // The field is emptied through `setPassword` directly and not through `onChange`, which
      // would remove the message just set.
      setError('密码错误，请重试');
      setPassword('');
    }
  };
  return (
    <PasswordCard title="日记已锁定" detail="请输入密码解锁" onClose={onCancel}>
      <div className={css.field}>
        <PasswordField
          ref={field}
          value={password}
          placeholder="请输入密码"
          isWrong={error !== ''}
          onChange={(text) => {
            setPassword(text);
            // The first key after a wrong try takes away both the message and the field's mark,
            // since `isWrong` is derived from the error.
            setError('');
          }}
          onSubmit={() => void confirm()}
        />
        {error && <PasswordError text={error} />}
      </div>
      <ConfirmButton onPress={() => void confirm()} />
      <button type="button" className={css.forgot} onClick={onForgotPassword}>
        忘记密码？
      </button>
    </PasswordCard>
  );
}
