// Signs in with the developers' accounts, which open by their name.
import { makeAutoObservable, runInAction } from 'mobx';
import * as v from 'valibot';
import { HttpUtils, readAccount, showFailure } from '#account/accountCalls.ts';
import { confirmLeavingVisitor, loginInSuccess } from '#account/signIn/loginInSuccess.ts';
import { userStore } from '#account/userStore.ts';
import { AppLogger } from '#core/diagnostics/Logger.ts';
import { Shared } from '#core/shared/Shared.ts';
import { TEST_ACCOUNT_EMAIL_DOMAIN } from '#devtools/devtoolsSettings.ts';
import { device } from '#platform/device/device.ts';
import { showToastError } from '#ui/overlays/showToast.ts';

const TEST_ACCOUNT_SECRET = 'TEST_ACCOUNT_SECRET';

const reply = v.object({ name: v.fallback(v.string(), '') });

/** Of this process: the page that signed in is gone when the next account opens. */
let lastTestAccountName = '';

export class TestAccountStore {
  name = lastTestAccountName;
  secret = '';
  private isSigningIn = false;

  constructor() {
    makeAutoObservable(this);
  }

  /** The name that "顺延登录" goes on from. */
  get baseName(): string {
    return this.name.trim() || lastTestAccountName || nameOfCurrentAccount();
  }

  get nextName(): string | null {
    return nextAccountName(this.baseName);
  }

  /** Takes up the pass phrase that was typed last. */
  async loadSecret(): Promise<void> {
    try {
      const secret = await device.protectedStorage.get(TEST_ACCOUNT_SECRET);
      if (secret && this.secret === '') this.setSecret(secret);
    } catch (error) {
      AppLogger.warn('测试账号口令无法读取', error);
    }
  }

  setName(name: string): void {
    this.name = name;
  }

  setSecret(secret: string): void {
    this.secret = secret;
  }

  async signIn(): Promise<void> {
    await this.signInTestAccount(this.name.trim());
  }

  async onDeferLogin(): Promise<void> {
    if (this.isSigningIn) return;
    if (this.nextName !== null) await this.signInTestAccount(this.nextName);
    else showToastError({ text1: this.baseName ? '账号末尾没有数字' : '先输入一个带数字的账号' });
  }

  private async signInTestAccount(name: string): Promise<void> {
    if (this.isSigningIn) return;
    if (name === '') {
      showToastError({ text1: '请输入测试账号，例如 Test001' });
      return;
    }
    this.isSigningIn = true;
    try {
      await this.send(name);
    } catch (error) {
      AppLogger.error('测试账号打开失败', error);
      showToastError({ text1: '登录失败，请查看日志' });
    }
    runInAction(() => {
      this.isSigningIn = false;
    });
  }

  private async send(name: string): Promise<void> {
    const secret = this.secret.trim();
    if (secret) await device.protectedStorage.set(TEST_ACCOUNT_SECRET, secret);
    else await device.protectedStorage.remove(TEST_ACCOUNT_SECRET);

    const uid = userStore.qbid;
    const result = await HttpUtils.postTestAccount({ uid, name, secret });
    if (userStore.qbid !== uid) return;
    if (!readAccount(result)) {
      showFailure(result, '登录失败，请稍后再试');
      return;
    }
    confirmLeavingVisitor(result, () => {
      lastTestAccountName = v.parse(reply, result.data).name || name;
      this.setName(lastTestAccountName);
      loginInSuccess(result);
    });
  }
}

function nameOfCurrentAccount(): string {
  const { email, name = '' } = Shared.user ?? {};
  return email?.toLowerCase().endsWith(`@${TEST_ACCOUNT_EMAIL_DOMAIN}`) ? name.trim() : '';
}

/** Test accounts are numbered: the name after Test001 is Test002. null: the name ends in no number. A number that outgrows its zeros gets longer. */
export function nextAccountName(name: string): string | null {
  const digits = /\d+$/.exec(name)?.[0];
  if (digits === undefined) return null;
  const next = String(BigInt(digits) + 1n).padStart(digits.length, '0');
  return name.slice(0, -digits.length) + next;
}
