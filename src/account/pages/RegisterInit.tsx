// Gives the device an account when it has none. There is nothing to do on this screen but to wait, or to try again.
import { setUpAccount } from '#account/setUpAccount.ts';
import { NetworkWait } from './NetworkWait.tsx';

export const RegisterInit = () => (
  <NetworkWait
    attempt={setUpAccount}
    message="正在初始化账号，请保持网络连接"
    failure="初始化账号失败，请检查网络后重试"
  />
);
