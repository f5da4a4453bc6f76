// Verification codes, from the moment they are made until they are used. They live in memory only, so that no file
// ever holds one; after a restart, people ask for a new one.

export interface SentCode {
  code: string;
  /** Epoch milliseconds. */
  sentAt: number;
  triesLeft: number;
}

const MINUTE = 60_000;
const VALID = 10 * MINUTE;
const TRIES = 5;
const SIX_DIGITS = /^\d{6}$/;

export class CodeBook {
  readonly #random: (bytes: number) => Uint8Array;
  /** By account and target: what one account has asked for is of no use to another. */
  readonly #codes = new Map<string, SentCode>();
  readonly #lastSent = new Map<string, number>();

  constructor(random: (bytes: number) => Uint8Array) {
    this.#random = random;
  }

  /** Six digits for a phone number or an e-mail address, or null within a minute of the last ones. */
  issue(account: string, target: string, now: number): string | null {
    this.#forgetOld(now);
    if (now - (this.#lastSent.get(target) ?? -MINUTE) < MINUTE) return null;
    const code = String(Buffer.from(this.#random(6)).readUIntBE(0, 6) % 1_000_000).padStart(6, '0');
    this.#codes.set(`${account} ${target}`, { code, sentAt: now, triesLeft: TRIES });
    this.#lastSent.set(target, now);
    return code;
  }

  /** The code never went out: the next one may follow at once. */
  withdraw(account: string, target: string): void {
    this.#codes.delete(`${account} ${target}`);
    this.#lastSent.delete(target);
  }

  /** A right code stays valid, a wrong one costs a try; half a code is a slip of the finger and costs nothing. */
  isRight(account: string, target: string, code: string, now: number): boolean {
    this.#forgetOld(now);
    const key = `${account} ${target}`;
    const sent = this.#codes.get(key);
    if (!sent) return false;
    if (sent.code === code) return true;
    if (!SIX_DIGITS.test(code)) return false;
    sent.triesLeft -= 1;
    if (sent.triesLeft === 0) this.#codes.delete(key);
    return false;
  }

  /** As `isRight`, but a right code is spent. */
  use(account: string, target: string, code: string, now: number): boolean {
    return this.isRight(account, target, code, now) && this.#codes.delete(`${account} ${target}`);
  }

  #forgetOld(now: number): void {
    for (const [key, { sentAt }] of this.#codes) if (now - sentAt >= VALID) this.#codes.delete(key);
    for (const [target, sentAt] of this.#lastSent) if (now - sentAt >= MINUTE) this.#lastSent.delete(target);
  }
}
