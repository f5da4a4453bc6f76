// Who is signed in on this device. The open database, the calls to the server and the phone's own side all follow it.
import { makeAutoObservable, runInAction } from 'mobx';
import { SentryUtils } from '#core/diagnostics/CrashFallbackClass.ts';
import { AppLogger } from '#core/diagnostics/Logger.ts';
import { toast } from '#core/ports.ts';
import { Shared } from '#core/shared/Shared.ts';
import { type AuthManager, device } from '#platform/device/device.ts';
import { accountStored, loadAccount, storeAccount, type StoredAccount } from './accountStorage.ts';

/** Milliseconds before the second and the third attempt to read: a storage in trouble is often back at once. */
const READ_PAUSES = [300, 1000];

class UserStore {
  /** The account's id; empty while there is no account. */
  qbid = '';
  token = '';
  /** The stored account has been looked for. */
  hasHydrated = false;
  /** The stored account can't be read. Nothing may take its place: a visitor has no other way back to it. */
  isUnreadable = false;
  /** How often an account was left here. Where another window has left it, that one has seen to what follows. */
  departures = 0;
  private hydration: Promise<void> | null = null;
  /** The storage has refused the last change: only this window knows who is signed in. */
  private isUnstored = false;

  constructor() {
    makeAutoObservable<this, 'hydration' | 'isUnstored'>(
      this,
      { hydration: false, isUnstored: false },
      { autoBind: true },
    );
  }

  /** Without one, the first-run screen shows. */
  get hasAccount(): boolean {
    return this.qbid !== '' && this.token !== '';
  }

  /** Takes up the account of the last start. After a failure, another call tries again. Never rejects. */
  hydrate(): Promise<void> {
    this.hydration ??= this.restore().finally(() => {
      if (this.isUnreadable) this.hydration = null;
    });
    return this.hydration;
  }

  /** Takes up what another window may have stored. Resolves to whether the storage could be read; never rejects. */
  async reload(): Promise<boolean> {
    await accountStored();
    if (this.isUnstored) return true;
    await this.restore();
    return !this.isUnreadable;
  }

  setToken(token: string): void {
    this.setBoth(this.qbid, token);
  }

  setBoth(qbid: string, token: string): void {
    if (this.qbid !== '' && this.qbid !== qbid) this.departures += 1;
    this.qbid = qbid;
    this.token = token;
    if (qbid !== '') Shared.updateLastQbid(qbid);
    tellPhone((phone) => phone.updateUid(qbid));
    void this.store({ qbid, token });
  }

  clearUser(): void {
    this.setBoth('', '');
  }

  private async store(account: StoredAccount): Promise<void> {
    try {
      await storeAccount(account);
      this.isUnstored = false;
    } catch (error) {
      this.isUnstored = true;
      reportUnstored(account.token, error);
    }
  }

  private async restore(): Promise<void> {
    this.isUnreadable = false;
    const { token } = this;
    try {
      const account = await loadPatiently();
      // Somebody may have signed in here meanwhile.
      if (this.token !== token) return;
      runInAction(() => {
        Object.assign(this, account, { hasHydrated: true });
      });
      tellPhone((phone) => {
        phone.updateUid(account.qbid);
        phone.updateToken(account.token);
      });
    } catch (error) {
      AppLogger.error('已保存的账号无法读取', error);
      runInAction(() => {
        this.isUnreadable = true;
      });
    }
  }
}

async function loadPatiently(): Promise<StoredAccount> {
  for (const pause of READ_PAUSES) {
    try {
      return await loadAccount();
    } catch {
      await new Promise((resolve) => setTimeout(resolve, pause));
    }
  }
  return loadAccount();
}

/** Whatever fails on the phone's own side concerns nobody here. */
function tellPhone(tell: (phone: AuthManager) => void): void {
  try {
    if (device.authManager) tell(device.authManager);
  } catch (error) {
    AppLogger.warn('未能把账号告知系统', error);
  }
}

let isToldOfLoss = false;

/** The app goes on with the account that it has. */
function reportUnstored(token: string, error: unknown): void {
  AppLogger.error('账号保存失败', error);
  SentryUtils.reportException(error);
  if (token === '') {
    toast.error({ text1: '账号信息未能从此设备清除', text2: '下次打开应用时可能仍是登录状态' });
  } else if (!isToldOfLoss) {
    isToldOfLoss = true;
    toast.error({ text1: '账号无法保存在此设备上', text2: '关闭应用后需要重新登录，游客数据将无法找回' });
  }
}

export const userStore = new UserStore();
