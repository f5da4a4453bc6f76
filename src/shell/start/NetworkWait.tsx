// The whole screen while something is fetched that the app can't begin without. It is tried until it works.
import { observer } from 'mobx-react-lite';
import { useEffect, useState } from 'react';
import { NetworkRetry } from '#account/NetworkRetry.ts';
import { setUpAccount } from '#account/setUpAccount.ts';
import { InitLoadingScreen } from '#ui/overlays/InitLoadingScreen.tsx';

interface NetworkWaitProps {
  /** As it is when the screen appears. Resolves to whether it has worked, and never rejects. */
  attempt: () => Promise<boolean>;
  message: string;
  failure: string;
}

export const NetworkWait = observer(function NetworkWait({ attempt, message, failure }: NetworkWaitProps) {
  const [fetching] = useState(() => new NetworkRetry(attempt));
  useEffect(() => fetching.start(), [fetching]);
  const { isLoading, showRetry, isConnected } = fetching;
  // The device may have a network that doesn't reach the server: after a failure that is no news.
  const isNews = !(showRetry && isConnected);
  return (
    <InitLoadingScreen
      isLoading={isLoading}
      message={showRetry ? failure : message}
      showRetry={showRetry}
      onRetry={() => fetching.retry()}
      networkInfo={isNews ? { isConnected } : undefined}
    />
  );
});

/** Gives the device an account when it has none. There is nothing to do on this screen but to wait, or to try again. */
export const RegisterInit = () => (
  <NetworkWait
    attempt={setUpAccount}
    message="正在初始化账号，请保持网络连接"
    failure="初始化账号失败，请检查网络后重试"
  />
);
