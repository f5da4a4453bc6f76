// A phone number or an e-mail address, and the code that was sent there.
import { makeAutoObservable, runInAction } from 'mobx';
import { type CodeReply, sendCodeApi, sendEmailCodeApi } from '#account/accountCalls.ts';
import { toast } from '#core/ports.ts';

interface ContactKind {
  pattern: RegExp;
  invalid: string;
  send: (contact: string) => Promise<CodeReply | null>;
}

const KINDS = {
  phone: {
    pattern: /^1[3-9]\d{9}$/,
    invalid: '请输入正确的手机号',
    send: (phoneNumber) => sendCodeApi({ phoneNumber }),
  },
  email: {
    pattern: /^[^\s@]+@[^\s@]+\.[^\s@]+$/,
    invalid: '请输入正确的邮箱地址',
    send: (email) => sendEmailCodeApi({ email }),
  },
} satisfies Record<string, ContactKind>;
export type ContactType = keyof typeof KINDS;

/** Seconds until another code may be asked for. */
const PAUSE = 60;

export class CodeEntry {
  readonly type: ContactType;
  contact = '';
  code = '';
  /** 0: a code can be asked for. */
  secondsLeft = 0;
  private isSending = false;
  private timer: ReturnType<typeof setInterval> | undefined;

  constructor(type: ContactType) {
    this.type = type;
    makeAutoObservable<this, 'timer'>(this, { type: false, timer: false }, { autoBind: true });
  }

  get isValid(): boolean {
    return KINDS[this.type].pattern.test(this.contact);
  }

  /** The code belongs to the number or address that it was sent to. */
  get isLocked(): boolean {
    return this.isSending || this.secondsLeft > 0;
  }

  setContact(contact: string): void {
    if (!this.isLocked) this.contact = contact;
  }

  setCode(code: string): void {
    this.code = code;
  }

  /** True when the code has gone out. The user has been told of whatever went wrong; `failure` is for no answer. */
  async requestCode(failure = '验证码发送失败'): Promise<boolean> {
    const { invalid, send } = KINDS[this.type];
    if (this.isLocked) return false;
    if (!this.isValid) {
      toast.error({ text1: invalid });
      return false;
    }
    this.isSending = true;
    const reply = await send(this.contact);
    runInAction(() => {
      this.isSending = false;
    });
    if (reply?.success) this.startPause();
    else toast.error({ text1: reply?.msg || failure });
    return reply?.success === true;
  }

  /** When the page or the field goes. */
  dispose(): void {
    clearInterval(this.timer);
  }

  /** Follows the clock, because timers stand still while the user looks the code up elsewhere. */
  private startPause(): void {
    const end = Date.now() + PAUSE * 1000;
    this.secondsLeft = PAUSE;
    this.timer = setInterval(() => {
      runInAction(() => {
        this.secondsLeft = Math.min(PAUSE, Math.max(0, Math.ceil((end - Date.now()) / 1000)));
      });
      if (this.secondsLeft === 0) clearInterval(this.timer);
    }, 1000);
  }
}
