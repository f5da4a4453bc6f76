// The whole screen while something is fetched that the app can't begin without. It is tried until it works.
import { observer } from 'mobx-react-lite';
import { useEffect, useState } from 'react';
import { NetworkRetry } from '#account/NetworkRetry.ts';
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
  return (
    <InitLoadingScreen
      isLoading={isLoading}
      message={showRetry ? failure : message}
      showRetry={showRetry}
      onRetry={() => fetching.retry()}
      networkInfo={{ isConnected }}
    />
  );
});
