// Verification codes, from the moment they are made until they are used. They live in memory only, so that no file
// ever holds one; after a restart, people ask for a new one.
import { ExpiringMap } from '../ExpiringMap.ts';
import type { Random } from '../secrets.ts';

interface SentCode {
  code: string;
  triesLeft: number;
}

const MINUTE = 60_000;
const TRIES = 5;
const SIX_DIGITS = /^\d{6}$/;

export class CodeBook {
  readonly #random: Random;
  /** By account and target: what one account has asked for is of no use to another. */
  readonly #codes = new ExpiringMap<SentCode>(10 * MINUTE);
  /** Queues that must wait for their next code. */
  readonly #waiting = new ExpiringMap<true>(MINUTE);

  constructor(random: Random) {
    this.#random = random;
  }

  /** Whether a code has gone out within the last minute. A phone number or e-mail address is a queue, unless `issue` is given another. */
  mustWait(queue: string, now: number): boolean {
    return this.#waiting.get(queue, now) !== null;
  }

  /** Six digits. */
  issue(account: string, target: string, now: number, queue = target): string {
    const code = String(Buffer.from(this.#random(6)).readUIntBE(0, 6) % 1_000_000).padStart(6, '0');
    this.#codes.set(`${account} ${target}`, { code, triesLeft: TRIES }, now);
    this.#waiting.set(queue, true, now);
    return code;
  }

  /** The code never went out: the next one may follow at once. */
  withdraw(account: string, target: string, queue = target): void {
    this.#codes.delete(`${account} ${target}`);
    this.#waiting.delete(queue);
  }

  /** A right code stays valid, a wrong one costs a try; half a code is a slip of the finger and costs nothing. */
  isRight(account: string, target: string, code: string, now: number): boolean {
    const key = `${account} ${target}`;
    const sent = this.#codes.get(key, now);
    if (!sent) return false;
    if (sent.code === code) return true;
    if (!SIX_DIGITS.test(code)) return false;
    sent.triesLeft -= 1;
    if (sent.triesLeft === 0) this.#codes.delete(key);
    return false;
  }

  /** As `isRight`, but a right code is spent. */
  use(account: string, target: string, code: string, now: number): boolean {
    if (!this.isRight(account, target, code, now)) return false;
    this.#codes.delete(`${account} ${target}`);
    return true;
  }
}
