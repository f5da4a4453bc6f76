// Where signed-in users bind a phone number or an e-mail address, or another in its place.
import { observer } from 'mobx-react-lite';
import { useEffect, useRef, useState } from 'react';
import { BindStore } from '#account/signIn/BindStore.ts';
import type { ContactType } from '#account/signIn/CodeEntry.ts';
import type { ScreenProps } from '#platform/screen/navigation/ScreenTable.ts';
import { BaseStore } from '#services/BaseStore.ts';
import type { RootRoutes } from '#services/RootRoutes.ts';
import { screenObserver } from '#services/screenObserver.tsx';
import { ZButton } from '#ui/controls/ZButton.tsx';
import css from './BindPages.module.css';
import { CodeField, ContactField, VerifyCodeComponent } from './VerifyCodeComponent.tsx';

/**
 * The hook below serves as the view that screenObserver renders, with the title and the bottom
 * inset given as options.
 */
export const BindPhonePage = screenObserver(BaseStore, useBindPhone, {
  navProps: { title: '绑定手机号' },
  showSafeBottom: true,
});

/**
 * The phone form shows both fields from the start, unlike the e-mail form, which holds the code
 * field back until a code was sent.
 */
function useBindPhone({ navigation }: ScreenProps<RootRoutes, 'GetVerifyCode'>) {
  // The store gets goBack as its way to leave, so the view itself never navigates.
  const store = useBindStore('phone', navigation.goBack);
  return (
    <div className={`scroller ${css.form}`}>
      <VerifyCodeComponent entry={store.entry} />
      <ActionButton store={store} title="完成绑定" onPress={() => void store.bind()} />
    </div>
  );
}

export const BindEmailPage = screenObserver(BaseStore, useBindEmail, {
  navProps: { title: '绑定邮箱' },
  showSafeBottom: true,
});

/** The code comes first, and then the field for it. */
function useBindEmail({ navigation }: ScreenProps<RootRoutes, 'BindEmailPage'>) {
  // Same store as for the phone, made for the other contact type; the views differ only in layout
  // and focus.
  const store = useBindStore('email', navigation.goBack);
  const { entry, sentCodes, isBusy } = store;
  const addressField = useRef<HTMLInputElement>(null);
  const codeField = useRef<HTMLInputElement>(null);
  // Focus waits for the end of the opening transition. The same event comes when the page closes,
  // hence the test of data.closing. The effect returns what addListener gives back, which React
  // calls as its clean-up.
  useEffect(
    () =>
      navigation.addListener('transitionEnd', ({ data }) => {
        if (!data.closing) addressField.current?.focus();
      }),
    [navigation],
  );
  // Depends on the count and not on a flag, so a second code (1 to 2) moves the focus to the code
  // field again. Effects run after the commit, so the field that the first code brings in is
  // already mounted.
  useEffect(() => {
    if (sentCodes > 0) codeField.current?.focus();
  }, [sentCodes]);

  // Once a code is out, the address is fixed, as the code belongs to that address. Before that it
  // is fixed only while the store is busy.
  const isSent = sentCodes > 0;
  return (
    <div className={`scroller ${css.form}`}>
      <ContactField ref={addressField} entry={entry} isFixed={isSent || isBusy} />
      {isSent ? (
        <>
          <CodeField
            ref={codeField}
            entry={entry}
            placeholder="输入验证码"
            action="发送验证码"
            onRequest={() => void store.requestCode()}
          />
          <ActionButton store={store} title="完成绑定" onPress={() => void store.bind()} />
        </>
      ) : (
        <ActionButton store={store} title="发送验证码" onPress={() => void store.requestCode()} />
      )}
    </div>
  );
}

/**
 * The initializer runs for the first render only, so later values of type and leavePage have no
 * effect on the store. The store is disposed of when the page unmounts.
 */
function useBindStore(type: ContactType, leavePage: () => void): BindStore {
  const [store] = useState(() => new BindStore(type, leavePage));
  useEffect(() => () => store.dispose(), [store]);
  return store;
}

/**
 * The whole store is passed instead of a ready-made flag, so that the button itself observes what
 * it depends on.
 */
interface ActionButtonProps {
  store: BindStore;
  title: string;
  onPress: () => void;
}

/**
 * An observer of its own: validity and busyness are read here, and typing re-renders the button
 * when they change.
 */
const ActionButton = observer(function ActionButton({ store, title, onPress }: ActionButtonProps) {
  return (
    <ZButton
      title={title}
      style={{ width: '100%', margin: 'var(--s-30) 0 var(--s-16)' }}
      disabled={!store.entry.isValid || store.isBusy}
      onPress={onPress}
    />
  );
});
