// Nothing that involves an account happens before the user has agreed to the terms. Also the place where the app starts anew.
import { useEffect, useState } from 'react';
import { EVENT_REFRESH_APP, MARGIN_16 } from '#core/constants.ts';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { H5_PRIVACY, H5_USER_AGREEMENT } from '#core/settings.ts';
import { appEvents } from '#core/shared/appEvents.ts';
import { Shared } from '#core/shared/Shared.ts';
import { device } from '#platform/device/device.ts';
import type { ScreenProps } from '#platform/screen/navigation/ScreenTable.ts';
import { StackNavigator } from '#platform/screen/navigation/StackNavigator.tsx';
import { hideSplash } from '#shell/effects/hideSplash.ts';
import { CommonWebPage } from '#shell/navigation/CommonWebPage.tsx';
import type { RootRoutes } from '#services/RootRoutes.ts';
import appIcon from '#ui/overlays/appIcon.svg';
import { showToastInfo } from '#ui/overlays/showToast.ts';
import css from './PrivacyApp.module.css';
import { RealApp } from './RealApp.tsx';

export function PrivacyApp() {
  // Tells only that the stored answer has been read. The answer itself is in `Shared`, which React
  // doesn't watch.
  const [isConsentRead, setIsConsentRead] = useState(false);
  /** Another number draws everything below anew. */
  const [restarts, setRestarts] = useState(0);

  // Subscribed once, so the new number is derived from the current count and not from the one seen
  // at mounting: two events give 0, 1, 2. The returned function ends the subscription.
  useEffect(() => appEvents.subscribe(EVENT_REFRESH_APP, () => setRestarts((count) => count + 1)), []);
  useEffect(() => {
    void Shared.getHasShowPrivacy().then((flag) => {
      Shared.hasShowPrivacy = flag;
      setIsConsentRead(true);
    });
  }, []);

  // Until the answer is known nothing is drawn, so a user who agreed earlier doesn't see the
  // consent page flash by.
  if (!isConsentRead) return null;
  // A changed key makes React discard the whole tree of `RealApp` with its state and mount a new
  // one, which is how a soft restart works. The consent page has no such key.
  return Shared.hasShowPrivacy ? <RealApp key={restarts} /> : <PrivacyStack />;
}

/** Asks for consent, once on each device. */
function PrivacyHome({ navigation }: ScreenProps<PrivacyRoutes, 'PrivacyHome'>) {
  const insetBottom = useSafeAreaStore(({ bottom }) => bottom);
  // Built once and placed twice in the text below.
  const terms = (
    <>
      <button
        type="button"
        onClick={() => navigation.navigate('CommonWebPage', { title: '服务协议', url: H5_USER_AGREEMENT })}
      >
        《服务协议》
      </button>
      及
      <button
        type="button"
        onClick={() => navigation.navigate('CommonWebPage', { title: '隐私声明', url: H5_PRIVACY })}
      >
        《隐私政策》
      </button>
    </>
  );
  return (
    <main className={css.page}>
      <header className={css.header}>
        <img src={appIcon} alt="" />
        <h1>
          欢迎使用
          <br />
          Kestova
        </h1>
      </header>
      <p>感谢你选择Kestova,我们希望能够作为你的生活小帮手，和你共同成长！</p>
      <p>
        为保护您的个人信息安全，我们将依据Kestova的{terms}
        来帮助您了解：我们是如何收集个人信息、如何使用和存储个人信息，以及您享有的相关权利。在您使用Kestova的服务前，请务必仔细阅读
        {terms}以了解详细内容。如您同意，请点击“同意并继续”并开始使用我们的服务。
      </p>
      <footer className={css.answers} style={{ paddingBottom: insetBottom + MARGIN_16 }}>
        <button type="button" onClick={decline}>
          不同意
        </button>
        <button type="button" data-main onClick={agree}>
          同意并继续
        </button>
      </footer>
    </main>
  );
}

function agree(): void {
  // Comes before the event, since the render that follows chooses between the two trees by this
  // answer.
  Shared.setHasShowPrivacy(true);
  // Storing the answer changes no React state. The event raises `restarts` in `PrivacyApp`, and
  // that render replaces this page with the app.
  appEvents.emit(EVENT_REFRESH_APP);
}

/** Most browsers let only the user close a page. */
function decline(): void {
  // A falsy result means that the app could not close itself, so the user is told how to leave.
  if (!device.appState.exit()) {
    showToastInfo({ text1: '同意后才能使用Kestova', text2: '如不同意，请直接关闭此页面' });
  }
}

/**
 * Takes the parameters of the web page from the main routes, so that the same screen fits both
 * stacks.
 */
interface PrivacyRoutes extends Pick<RootRoutes, 'CommonWebPage'> {
  PrivacyHome: undefined;
}

const screens = { PrivacyHome, CommonWebPage };
/**
 * `as const` keeps the name as a literal type, which the stack can check against its routes.
 */
const START = [{ name: 'PrivacyHome' }] as const;

/** All that there is of the app until the user has agreed to the terms. */
function PrivacyStack() {
  // `RealApp` is not mounted on this path, so the splash has to be taken away here.
  useEffect(() => hideSplash(), []);
  return <StackNavigator<PrivacyRoutes> screens={screens} start={START} />;
}
