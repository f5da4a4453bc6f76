// Sends codes to phone numbers, checks them, and notes what was answered.
import { format } from 'date-fns';
import { makeAutoObservable, observableRef } from 'mobx';
import { type CodeReply, sendCodeApi, verifyCodeApi } from '#account/accountCalls.ts';
import { pause } from '#devtools/page/testRuns.ts';
import { showToastError, showToastSuccess } from '#ui/overlays/showToast.ts';

interface SendResult {
  phoneNumber: string;
  success: boolean;
  message: string;
}

const MOST_LINES = 20;
/** Milliseconds after each send of a batch. */
const BATCH_PAUSE = 200;

export class VerifyCodeStore {
  phoneNumber = '';
  code = '';
  isBusy = false;
  isBatchBusy = false;
  progress = { current: 0, total: 0 };
  results: readonly SendResult[] = [];
  /** The newest first. */
  logs: readonly string[] = [];
  private readonly visit = new AbortController();

  constructor() {
    makeAutoObservable(this, { results: observableRef, logs: observableRef });
  }

  /** A batch ends with the page. */
  close(): void {
    this.visit.abort();
  }

  setPhoneNumber(phoneNumber: string): void {
    this.phoneNumber = phoneNumber;
  }

  setCode(code: string): void {
    this.code = code;
  }

  async handleSendCode(): Promise<void> {
    if (this.phoneNumber.trim() === '') {
      showToastError({ text1: '请输入手机号' });
      return;
    }
    this.setBusy(true);
    this.addLog(`开始发送验证码到: ${this.phoneNumber}`);
    const reply = await sendCodeApi({ phoneNumber: this.phoneNumber });
    this.addLog(`服务器API响应: ${JSON.stringify(reply)}`);
    this.tellOutcome('验证码发送', reply);
    this.setBusy(false);
  }

  async handleVerifyCode(): Promise<void> {
    const { code: smsCode, phoneNumber } = this;
    if (smsCode.trim() === '' || phoneNumber.trim() === '') {
      showToastError({ text1: smsCode.trim() === '' ? '请输入验证码' : '请输入手机号' });
      return;
    }
    this.setBusy(true);
    // Whoever reads a code can sign in with it.
    this.addLog('开始验证验证码: ***');
    const reply = await verifyCodeApi({ smsCode, phoneNumber });
    this.addLog(`验证码验证响应: ${JSON.stringify(reply)}`);
    if (this.tellOutcome('验证码验证', reply)) this.setCode('');
    this.setBusy(false);
  }

  async handleBatchSendCode(phoneNumbers: readonly string[]): Promise<void> {
    if (this.isBatchBusy) {
      showToastError({ text1: '正在批量发送中，请稍候' });
      return;
    }
    const total = phoneNumbers.length;
    this.publish([], true);
    this.setProgress(0, total);
    this.addLog(`开始批量发送验证码，共 ${total} 个号码`);
    const results: SendResult[] = [];
    for (const [place, phoneNumber] of phoneNumbers.entries()) {
      this.setProgress(place + 1, total);
      // One after the other, as the server would see them from a person.
      const reply = await sendCodeApi({ phoneNumber });
      const success = reply?.success ?? false;
      const message = success ? '发送成功' : reply?.msg || '发送失败';
      results.push({ phoneNumber, success, message });
      this.addLog(`[${place + 1}/${total}] ${phoneNumber} - ${message}`);
      if (!(await pause(BATCH_PAUSE, this.visit.signal))) return;
    }
    this.publish(results, false);
    const successes = results.filter(({ success }) => success).length;
    const summary = `批量发送完成：成功 ${successes} 个，失败 ${total - successes} 个`;
    this.addLog(summary);
    showToastSuccess({ text1: summary });
  }

  clearBatchResults(): void {
    this.results = [];
    this.setProgress(0, 0);
  }

  clearLogs(): void {
    this.logs = [];
  }

  private setBusy(isBusy: boolean): void {
    this.isBusy = isBusy;
  }

  private setProgress(current: number, total: number): void {
    this.progress = { current, total };
  }

  private publish(results: readonly SendResult[], isBatchBusy: boolean): void {
    this.results = results;
    this.isBatchBusy = isBatchBusy;
  }

  private tellOutcome(what: string, reply: CodeReply | null): boolean {
    if (reply?.success) {
      showToastSuccess({ text1: `${what}成功` });
      this.addLog(`${what}成功`);
      return true;
    }
    const message = reply?.msg ?? '';
    showToastError({ text1: message || `${what}失败` });
    this.addLog(`${what}失败: ${message}`);
    return false;
  }

  private addLog(message: string): void {
    this.logs = [`[${format(new Date(), 'HH:mm:ss')}] ${message}`, ...this.logs].slice(0, MOST_LINES);
  }
}
