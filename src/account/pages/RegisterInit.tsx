// Gives the device an account when it has none. There is nothing to do on this screen but to wait, or to try again.
import { observer } from 'mobx-react-lite';
import { useEffect, useState } from 'react';
import { NetworkRetry } from '#account/NetworkRetry.ts';
import { setUpAccount } from '#account/setUpAccount.ts';
import { InitLoadingScreen } from '#ui/overlays/InitLoadingScreen.tsx';

export const RegisterInit = observer(function RegisterInit() {
  const [registration] = useState(() => new NetworkRetry(setUpAccount));
  useEffect(() => registration.start(), [registration]);
  const { isLoading, showRetry, isConnected } = registration;
  return (
    <InitLoadingScreen
      isLoading={isLoading}
      message={showRetry ? '初始化账号失败，请检查网络后重试' : '正在初始化账号，请保持网络连接'}
      showRetry={showRetry}
      onRetry={() => registration.retry()}
      networkInfo={{ isConnected }}
    />
  );
});
