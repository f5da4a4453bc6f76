// Asks for a new diary password, typed twice. It then locks as soon as the app is left.
import { useState } from 'react';
import { viewport } from '#platform/screen/window/viewport.ts';
import { ZButton } from '#ui/controls/ZButton.tsx';
import { ZRNModal } from '#ui/controls/ZRNModal.tsx';
import { diaryLockStore } from './DiaryLockStore.ts';
import { ConfirmButton, PasswordCard, PasswordError } from './PasswordCard.tsx';
import { PasswordField } from './PasswordField.tsx';
import { passwordService } from './passwordService.ts';
import css from './SetPasswordModal.module.css';

interface SetPasswordModalProps {
  /**
   * The caller owns this and must set it to false in `onSuccess` as well as in `onCancel`, since
   * the dialog doesn't hide itself.
   */
  visible: boolean;
  onSuccess: () => void;
  onCancel: () => void;
}

export const SetPasswordModal = ({ visible, onSuccess, onCancel }: SetPasswordModalProps) => (
  <ZRNModal
    isVisible={visible}
    label="设置密码"
    className={css.dialog}
    animationIn="fadeIn"
    animationOut="fadeOut"
    onBackdropPress={onCancel}
  >
    <NewPassword onSuccess={onSuccess} onCancel={onCancel} />
  </ZRNModal>
);

/**
 * Holds the two texts and the error. The backdrop, the closing mark and the cancel button all end
 * in the same `onCancel`, and none of them stores anything.
 */
function NewPassword({ onSuccess, onCancel }: Omit<SetPasswordModalProps, 'visible'>) {
  const [password, setPassword] = useState('');
  const [repeated, setRepeated] = useState('');
  const [error, setError] = useState('');
  // Wraps the setter of either field. The message may concern both, as when they differ, so
  // editing one of them is enough to remove it.
  const withoutError = (change: (text: string) => void) => (text: string) => {
    change(text);
    setError('');
  };

  const confirm = async () => {
    viewport.dismissKeyboard();
    // This does more than check: when both texts pass, it also stores the password. An empty
    // result therefore means that the new one already counts.
    const problem = await findProblem(password, repeated);
    // Set even when empty, which clears the message of an earlier try. With a problem the dialog
    // stays open and keeps both texts for correction.
    setError(problem);
    if (problem) return;
    // Only after the password is stored, so a failed try leaves the old timeout alone. A reset
    // also comes through here: a diary that locked after 15 minutes goes back to 0.
    diaryLockStore.updateSettings({ lockTimeoutMinutes: 0 });
    onSuccess();
  };
  return (
    <PasswordCard title="设置密码" onClose={onCancel}>
      <p className={css.label}>密码</p>
      <PasswordField
        value={password}
        placeholder="请输入密码"
        onChange={withoutError(setPassword)}
        onSubmit={() => void confirm()}
      />
      <p className={css.label}>确认密码</p>
      <PasswordField
        value={repeated}
        placeholder="请再次输入密码"
        onChange={withoutError(setRepeated)}
        onSubmit={() => void confirm()}
      />
      <p className={css.hint}>密码只能包含字母和数字，长度至少4位</p>
      {error && <PasswordError text={error} />}
      <div className={css.answers}>
        <ZButton title="取消" style={CANCEL} onPress={onCancel} />
        <ConfirmButton onPress={() => void confirm()} />
      </div>
    </PasswordCard>
  );
}

/**
 * Declared below its use, which works because it is read at render, when the module has long been
 * evaluated.
 */
const CANCEL = {
  width: '100%',
  height: 48,
  margin: 0,
  border: '1px solid var(--gray)',
  borderRadius: 'var(--r-12)',
  background: 'none',
  color: 'var(--title)',
  fontWeight: 500,
};

/** Empty when the password has been stored. */
async function findProblem(password: string, repeated: string): Promise<string> {
  // Comes before the format check, which would call three blanks too short and four blanks wrong
  // characters.
  if (password.trim() === '') return '请输入密码';
  // The default fills in only when a refusal brings no message of its own.
  const { valid, message = '密码格式不正确' } = passwordService.validatePasswordFormat(password);
  if (!valid) return message;
  // Compared after the format, so "ab" and "abc" are reported as too short and not as different.
  if (password !== repeated) return '两次输入的密码不一致';
  // `setPassword` reports a failed write as false and doesn't throw, so it ends in a message like
  // the other problems.
  return (await passwordService.setPassword(password)) ? '' : '密码设置失败，请重试';
}
