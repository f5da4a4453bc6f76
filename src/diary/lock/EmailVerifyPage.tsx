// For a forgotten diary password: whoever can read the account's e-mail may set a new one.
import { observer } from 'mobx-react-lite';
import { useEffect, useRef, useState } from 'react';
import { showUnlessRefused, verifyEmailCodeApi } from '#account/accountCalls.ts';
import { CodeField } from '#login/VerifyCodeComponent.tsx';
import { CodeEntry } from '#account/signIn/CodeEntry.ts';
import type { ScreenProps } from '#platform/screen/navigation/ScreenTable.ts';
import { BaseStore } from '#services/BaseStore.ts';
import type { RootRoutes } from '#services/RootRoutes.ts';
import { screenObserver } from '#services/screenObserver.tsx';
import { useUser } from '#services/useStores.ts';
import { ZButton } from '#ui/controls/ZButton.tsx';
import { showToastError, showToastSuccess } from '#ui/overlays/showToast.ts';
import css from './EmailVerifyPage.module.css';
import { SetPasswordModal } from './SetPasswordModal.tsx';

/**
 * The confirm button stays disabled below this length, so "123" can't be sent and "1234" can.
 * Whether a code is right is left to the call in `confirm`.
 */
const SHORTEST_CODE = 4;

export const EmailVerifyPage = screenObserver<BaseStore, ScreenProps<RootRoutes, 'EmailVerifyPage'>>(
  BaseStore,
  ({ navigation }) => <EmailCheck leavePage={navigation.goBack} />,
  { navProps: { title: '邮箱验证' }, showSafeBottom: true },
);

const EmailCheck = observer(function EmailCheck({ leavePage }: { leavePage: () => void }) {
  const { email } = useUser();
  // The initializer runs at the first render only, so one entry keeps the contact and the typed
  // code for as long as the page stands. Built directly in the component, it would be a new and
  // empty one at each render.
  const [entry] = useState(() => new CodeEntry('email'));
  const [isSent, setIsSent] = useState(false);
  const [isChecking, setIsChecking] = useState(false);
  const [isRight, setIsRight] = useState(false);
  const field = useRef<HTMLInputElement>(null);
  // The entry holds its own copy of the address, so it has to be told when the account's changes.
  // An account without one gives an empty contact.
  useEffect(() => entry.setContact(email ?? ''), [entry, email]);
  // The entry never changes, so this cleanup runs when the page goes away.
  useEffect(() => () => entry.dispose(), [entry]);

  const request = async () => {
    // A request that fails leaves `isSent` as it was. After a failed first one, confirming stays
    // disabled; after a failed repetition, the code sent before can still be entered.
    if (!(await entry.requestCode())) return;
    setIsSent(true);
    showToastSuccess({ text1: '验证码已发送' });
    field.current?.focus();
  };
  const confirm = async () => {
    // Keeps the button disabled until the answer is there, so a second press starts no second
    // check.
    setIsChecking(true);
    const reply = await verifyEmailCodeApi({ email: entry.contact, code: entry.code });
    setIsChecking(false);
    // There are three outcomes: a right code opens the password dialog, a refused one shows the
    // reply's message or a general one, and no reply at all is left to `showUnlessRefused`.
    if (reply?.success) setIsRight(true);
    else if (reply) showToastError({ text1: reply.msg || '验证码错误' });
    else showUnlessRefused(null);
  };
  return (
    <div className={`scroller ${css.form}`}>
      <p className={css.tip}>
        请验证邮箱后重新设置密码
        <b>{email}</b>
      </p>
      <CodeField
        ref={field}
        entry={entry}
        placeholder="输入验证码"
        action={isSent ? '重新发送' : '发送验证码'}
        onRequest={() => void request()}
      />
      <ZButton
        title="确认"
        style={{ width: '100%', margin: 'var(--s-30) 0 var(--s-16)' }}
        disabled={!isSent || isChecking || entry.code.length < SHORTEST_CODE}
        onPress={() => void confirm()}
      />
      <SetPasswordModal
        visible={isRight}
        onSuccess={() => {
          // Reached only once the new password is stored. Cancelling the dialog merely hides it,
          // and the user stays on this page with the code still entered.
          setIsRight(false);
          showToastSuccess({ text1: '密码已重置' });
          leavePage();
        }}
        onCancel={() => setIsRight(false)}
      />
    </div>
  );
});
