// Who is signed in on this device. The open database, the calls to the server and the phone's own side all follow it.
import { makeAutoObservable, runInAction } from 'mobx';
import { toast } from '#core/ports/toast.ts';
import { Shared } from '#core/Shared.ts';
import type { AuthManager } from '#platform/device/AuthManager.ts';
import { device } from '#platform/device/device.ts';
import { loadAccount, storeAccount } from './accountStorage.ts';

class UserStore {
  /** The account's id; empty while there is no account. */
  qbid = '';
  token = '';
  /** The stored account has been looked for. */
  hasHydrated = false;
  private hydration: Promise<void> | null = null;

  constructor() {
    makeAutoObservable<this, 'hydration'>(this, { hydration: false }, { autoBind: true });
  }

  /** Without one, the first-run screen shows. */
  get hasAccount(): boolean {
    return this.qbid !== '' && this.token !== '';
  }

  /** Takes up the account of the last start. Storage that can't be read counts as empty. */
  hydrate(): Promise<void> {
    this.hydration ??= this.restore();
    return this.hydration;
  }

  setToken(token: string): void {
    this.setBoth(this.qbid, token);
  }

  setBoth(qbid: string, token: string): void {
    this.qbid = qbid;
    this.token = token;
    if (qbid !== '') Shared.updateLastQbid(qbid);
    tellPhone((phone) => phone.updateUid(qbid));
    storeAccount({ qbid, token }).catch((error: unknown) => reportUnstored(token, error));
  }

  clearUser(): void {
    this.setBoth('', '');
  }

  private async restore(): Promise<void> {
    let account = { qbid: '', token: '' };
    try {
      account = await loadAccount();
    } catch (error) {
      console.error('The stored account could not be read.', error);
    }
    runInAction(() => {
      Object.assign(this, account, { hasHydrated: true });
    });
    tellPhone((phone) => {
      phone.updateUid(account.qbid);
      phone.updateToken(account.token);
    });
  }
}

/** Whatever fails on the phone's own side concerns nobody here. */
function tellPhone(tell: (phone: AuthManager) => void): void {
  try {
    if (device.authManager) tell(device.authManager);
  } catch (error) {
    console.warn('The phone was not told of the account.', error);
  }
}

let isToldOfLoss = false;

/** The app goes on with the account that it has. Browsers keep secrets only for pages that came over HTTPS. */
function reportUnstored(token: string, error: unknown): void {
  console.error('The account could not be stored.', error);
  if (token === '') {
    toast.error({ text1: '账号信息未能从此设备清除', text2: '下次打开应用时可能仍是登录状态' });
  } else if (!isToldOfLoss) {
    isToldOfLoss = true;
    toast.error({ text1: '账号无法保存在此设备上', text2: '关闭应用后需要重新登录，游客数据将无法找回' });
  }
}

export const userStore = new UserStore();
