// Binds to the signed-in account what its user can sign in with: a phone number or an e-mail address, with the code that was
// sent there, or a WeChat user.
import { makeAutoObservable, runInAction } from 'mobx';
import {
  askWeChat,
  bindEmailApi,
  bindPhoneApi,
  bindWechatApi,
  isRefused,
  readAccount,
  showUnlessRefused,
  verifyEmailCanBindApi,
  verifyPhoneIsBind,
} from '#account/accountCalls.ts';
import { userStore } from '#account/userStore.ts';
import type { ApiResult } from '#core/api/ApiResult.ts';
import { toast } from '#core/ports.ts';
import { SyncManager } from '#sync/SyncManager.ts';
import { CodeEntry, type ContactType } from './CodeEntry.ts';

interface ContactCalls {
  taken: string;
  /** null: no answer came. */
  mayBind: (userid: string, contact: string) => Promise<boolean | null>;
  bind: (userid: string, contact: string, code: string) => Promise<ApiResult>;
}

const CALLS: Record<ContactType, ContactCalls> = {
  phone: {
    taken: '手机号已被绑定!',
    mayBind: (userid, phoneNumber) => verifyPhoneIsBind({ userid, phoneNumber }),
    bind: (userid, phoneNumber, smsCode) => bindPhoneApi({ userid, phoneNumber, smsCode }),
  },
  email: {
    taken: '该邮箱已被绑定!',
    mayBind: (userid, email) => verifyEmailCanBindApi({ userid, email }),
    bind: (userid, email, emailCode) => bindEmailApi({ userid, email, emailCode }),
  },
};

export class BindStore {
  readonly entry: CodeEntry;
  /** How many codes have gone out. */
  sentCodes = 0;
  /** One step at a time: a second press would use up the code. */
  isBusy = false;
  private readonly leavePage: () => void;

  /** `leavePage` does nothing when the page has gone already. */
  constructor(type: ContactType, leavePage: () => void) {
    this.entry = new CodeEntry(type);
    this.leavePage = leavePage;
    makeAutoObservable<this, 'leavePage'>(this, { entry: false, leavePage: false }, { autoBind: true });
  }

  /** Only to an address that is free. */
  requestCode(): Promise<void> {
    return this.alone(async () => {
      const isSent = (await this.isFree()) && (await this.entry.requestCode('验证码发送失败，请稍后重试'));
      if (isSent) runInAction(() => (this.sentCodes += 1));
    });
  }

  bind(): Promise<void> {
    return this.alone(async () => {
      const { type, contact, code } = this.entry;
      // The code for a phone number went out unasked.
      if (type === 'phone' && !(await this.isFree())) return;
      if (await isBound((userid) => CALLS[type].bind(userid, contact, code))) this.leavePage();
    });
  }

  /** When the page closes. */
  dispose(): void {
    this.entry.dispose();
  }

  private async alone(step: () => Promise<void>): Promise<void> {
    if (this.isBusy) return;
    this.isBusy = true;
    await step();
    runInAction(() => {
      this.isBusy = false;
    });
  }

  private async isFree(): Promise<boolean> {
    const { taken, mayBind } = CALLS[this.entry.type];
    const isFree = await mayBind(userStore.qbid, this.entry.contact);
    if (isFree === null) showUnlessRefused(null);
    else if (!isFree) toast.error({ text1: taken });
    return isFree === true;
  }
}

export async function bindWeChat(): Promise<void> {
  const wxCode = await askWeChat();
  if (wxCode) await isBound((userid) => bindWechatApi({ userid, wxCode }));
}

/** Tells the user what came of it. The account's record shows the change when the sync has brought it. */
async function isBound(bind: (userid: string) => Promise<ApiResult>): Promise<boolean> {
  const result = await bind(userStore.qbid);
  if (result.success) toast.success({ text1: '绑定成功!' });
  else showUnlessRefused(result);
  const account = readAccount(result);
  if (account?.userId === userStore.qbid) userStore.setToken(account.token);
  // Without an answer it may be bound all the same. A failure is in the log, and the next full sync brings the same.
  if (!isRefused(result)) {
    void SyncManager.getInstance()
      .syncInitData()
      .catch(() => {});
  }
  return result.success;
}
