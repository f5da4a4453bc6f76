// The sign-in page without its looks: three ways in, each only after the user has agreed to the terms.
import { makeAutoObservable, runInAction } from 'mobx';
import { askWeChat, HttpUtils, showFailure, type SignInProof } from '#account/accountCalls.ts';
import { findAccountOf } from '#account/knownAccounts.ts';
import { confirmLeavingVisitor, loginInSuccess } from './loginInSuccess.ts';
import { userStore } from '#account/userStore.ts';
import { device } from '#platform/device/device.ts';
import { CodeEntry, type ContactType } from './CodeEntry.ts';

type SignInWay = 'code' | 'weChat';

export class LoginStore {
  /** Of the chosen mode; `entry.type` names it. */
  entry = new CodeEntry('phone');
  isAgreed = false;
  /** The way that waits for the user to agree: the agreement sheet shows. */
  pendingWay: SignInWay | null = null;
  isSigningIn = false;
  private readonly leavePage: () => void;

  /** `leavePage` does nothing when the page has gone already. */
  constructor(leavePage: () => void) {
    this.leavePage = leavePage;
    makeAutoObservable<this, 'leavePage'>(this, { leavePage: false }, { autoBind: true });
  }

  /** False where the device can't reach WeChat: there is nothing to offer then. */
  get hasWeChat(): boolean {
    return device.weChat !== null;
  }

  /** Everything typed in the other mode is gone. */
  setMode(type: ContactType): void {
    if (type === this.entry.type) return;
    this.entry.dispose();
    this.entry = new CodeEntry(type);
  }

  toggleAgreed(): void {
    this.isAgreed = !this.isAgreed;
  }

  async signIn(way: SignInWay = 'code'): Promise<void> {
    if (!this.isAgreed) this.pendingWay = way;
    else if (way === 'weChat') await this.signInByWeChat();
    else await this.signInByCode();
  }

  /** The sheet's "agree": goes on where the user was. */
  async agree(): Promise<void> {
    const way = this.pendingWay;
    this.isAgreed = true;
    this.pendingWay = null;
    if (way) await this.signIn(way);
  }

  /** However the sheet was closed. */
  dismissAgreement(): void {
    this.pendingWay = null;
  }

  /** When the page closes. */
  dispose(): void {
    this.entry.dispose();
  }

  private signInByCode(): Promise<void> {
    const { type, contact, code } = this.entry;
    return this.send(
      type === 'phone' ? { phoneNumber: contact, smsCode: code } : { email: contact, emailCode: code },
    );
  }

  private async signInByWeChat(): Promise<void> {
    const wxCode = await askWeChat();
    if (wxCode) await this.send({ wxCode });
  }

  private async send(proof: SignInProof): Promise<void> {
    if (this.isSigningIn) return;
    this.isSigningIn = true;
    const uid = userStore.qbid;
    const known = 'wxCode' in proof ? undefined : await findAccountOf(this.entry.contact);
    const result = await HttpUtils.postLoginV2({ uid, known, ...proof });
    runInAction(() => {
      this.isSigningIn = false;
    });
    if (userStore.qbid !== uid) return;
    if (!result.success) {
      showFailure(result, '网络异常，请稍后重试');
      return;
    }
    confirmLeavingVisitor(result, () => {
      this.leavePage();
      loginInSuccess(result);
    });
  }
}
