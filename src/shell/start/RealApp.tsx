// The app after consent: its set-up first, then whoever is signed in.
import { useEffect, useState } from 'react';
import { userStore } from '#account/userStore.ts';
import { useHasHydrated, useIsUnreadable } from '#account/useUserStore.ts';
import { androidSystem } from '#platform/device/android/systemBridge.ts';
import { hideSplash } from '#shell/effects/hideSplash.ts';
import { clearAfterAccount } from '#shell/effects/refreshWidget.ts';
import { subscribeTaskEventEffects } from '#shell/effects/subscribeTaskEventEffects.ts';
import { InitLoadingScreen } from '#ui/overlays/InitLoadingScreen.tsx';
import { StorageLost } from './DatabaseObstacle.tsx';
import { LaunchManager } from './LaunchManager.ts';
import { QBApp } from './QBApp.tsx';

/** Milliseconds after which a slow start shows what it is waiting for. */
const LONGEST_SPLASH = 1500;

export function RealApp() {
  const [isReady, setIsReady] = useState(false);
  const hasHydrated = useHasHydrated();

  useEffect(() => {
    void LaunchManager.init().then(() => setIsReady(true));
    const timer = setTimeout(() => hideSplash({ fade: true }), LONGEST_SPLASH);
    return () => clearTimeout(timer);
  }, []);
  useEffect(subscribeTaskEventEffects, []);
  useEffect(clearAfterAccount, []);

  if (!isReady) return <InitLoadingScreen isLoading message="正在初始化应用" />;
  return hasHydrated ? <QBApp /> : <AccountAwaited />;
}

/** Of these, each lasts longer than most troubles of a storage. */
const RETRIES = 3;

/** Goes no further while the stored account can't be read: the app would set up a new one in its place. */
function AccountAwaited() {
  const isUnreadable = useIsUnreadable();
  const [retries, setRetries] = useState(0);
  // A phone has files of its own, which no answer empties.
  const isLost = isUnreadable && retries >= RETRIES && !androidSystem;
  const retry = () => {
    setRetries(retries + 1);
    void userStore.hydrate();
  };
  const failure = isLost ? '浏览器的存储可能已损坏' : '账号信息读取失败，您的数据不受影响，请重试';
  return (
    <InitLoadingScreen
      isLoading={!isUnreadable}
      message={isUnreadable ? failure : '正在加载数据'}
      showRetry={isUnreadable}
      onRetry={retry}
      customContent={isLost ? <StorageLost /> : undefined}
    />
  );
}
