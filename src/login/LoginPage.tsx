// Where a visitor signs in to an account: by phone number, by e-mail address, or through WeChat.
import { useEffect, useState } from 'react';
import { LoginStore } from '#account/signIn/LoginStore.ts';
import type { ScreenProps } from '#platform/screen/navigation/ScreenTable.ts';
import { BaseStore } from '#services/BaseStore.ts';
import type { RootRoutes } from '#services/RootRoutes.ts';
import { screenObserver } from '#services/screenObserver.tsx';
import { ZButton } from '#ui/controls/ZButton.tsx';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { WeChatLogo } from '#ui/icons/WeChatLogo.tsx';
import css from './LoginPage.module.css';
import { AgreementText, PrivacyPolicyModal } from './PrivacyPolicyModal.tsx';
import { VerifyCodeComponent } from './VerifyCodeComponent.tsx';

/**
 * The constant assertion keeps each type a literal, which setMode and the comparison with
 * entry.type rely on. A new contact type needs a row here, or the lookup of the button's action
 * finds nothing and its non-null assertion breaks.
 */
const MODES = [
  { type: 'phone', title: '手机号登录', action: '登录' },
  { type: 'email', title: '邮箱登录', action: '邮箱登录' },
] as const;

/**
 * The options fix the title and the bottom inset; all that changes on the page comes from the
 * LoginStore made in the view.
 */
export const LoginPage = screenObserver(BaseStore, useLoginView, {
  navProps: { title: '登录' },
  showSafeBottom: true,
});

/**
 * The page and the consent sheet share one store. While pendingWay holds a way to sign in, the
 * sheet is shown; agreeing or dismissing is reported back to the store, and the view keeps no flag
 * of its own.
 */
function useLoginView({ navigation }: ScreenProps<RootRoutes, 'LoginPage'>) {
  // Made once for the life of the page, with goBack as its way to leave.
  const [login] = useState(() => new LoginStore(navigation.goBack));
  // Ties the store's end to the page's unmounting.
  useEffect(() => () => login.dispose(), [login]);
  // The pressed tab, the fields and the button's wording all derive from this one entry, so they
  // cannot disagree about the mode.
  const { entry } = login;
  // Used by the links on the page and by those in the sheet. From the sheet, the consent request
  // has to end before the web page opens; from the page there may be no request at all, and the
  // call is made all the same.
  const openPage = (page: RootRoutes['CommonWebPage']) => {
    login.dismissAgreement();
    navigation.navigate('CommonWebPage', page);
  };
  // The main button waits for a valid entry and for a sign-in under way. The WeChat button does
  // not depend on the entry, since that way uses neither contact nor code, and it appears only
  // where the store reports WeChat.
  return (
    <div className={css.column}>
      <div className={`scroller ${css.form}`}>
        <div className={css.modes}>
          {MODES.map(({ type, title }) => (
            <button
              key={type}
              type="button"
              aria-pressed={type === entry.type}
              onClick={() => login.setMode(type)}
            >
              {title}
            </button>
          ))}
        </div>
        <VerifyCodeComponent entry={entry} />
        <ZButton
          title={MODES.find(({ type }) => type === entry.type)!.action}
          style={{ width: '100%', margin: 'var(--s-30) 0 var(--s-16)' }}
          disabled={!entry.isValid || login.isSigningIn}
          onPress={() => void login.signIn()}
        />
      </div>
      {login.hasWeChat && (
        <>
          <div className={css.others}>第三方账号登录</div>
          <button
            type="button"
            className={css.weChat}
            aria-label="微信登录"
            onClick={() => void login.signIn('weChat')}
          >
            <WeChatLogo />
          </button>
        </>
      )}
      <div className={css.agreement}>
        <button
          type="button"
          role="checkbox"
          aria-checked={login.isAgreed}
          aria-label="同意服务协议与隐私政策"
          className={`small ${css.box}`}
          onClick={() => login.toggleAgreed()}
        >
          {login.isAgreed && <IconFont name="icon_select" size={10} />}
        </button>
        <AgreementText onOpen={openPage} />
      </div>
      <PrivacyPolicyModal
        isShown={login.pendingWay !== null}
        onOpen={openPage}
        onDismiss={() => login.dismissAgreement()}
        onConfirm={() => void login.agree()}
      />
    </div>
  );
}
