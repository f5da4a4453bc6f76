// Browsers that show a QR code and wait for a phone to let them in. Kept in memory: a browser just shows a new code.
import { ExpiringMap } from '../ExpiringMap.ts';
import { type Random, randomText } from '../secrets.ts';

interface WebSignIn {
  /** In the QR code, for every camera to see. */
  sessionId: string;
  /** Known to the browser alone: without it, whoever films the QR code could sign in too. */
  secret: string;
  clientIp: string;
  userAgent: string;
  /** Epoch milliseconds. */
  createdAt: number;
  /** The account that let the browser in. */
  account: string | null;
}

const VALID = 5 * 60_000;

export class WebSignIns {
  readonly #random: Random;
  readonly #waiting = new ExpiringMap<WebSignIn>(VALID);

  constructor(random: Random) {
    this.#random = random;
  }

  open(browser: { clientIp: string; userAgent: string }, now: number): WebSignIn {
    // A UUID: the app knows such a code for a sign-in even without a link around it.
    const digits = Buffer.from(this.#random(16)).toString('hex');
    const sessionId = digits.replace(/^(.{8})(.{4})(.{4})(.{4})(.{12})$/, '$1-$2-$3-$4-$5');
    const secret = randomText(this.#random, 32);
    const signIn = { sessionId, secret, ...browser, createdAt: now, account: null };
    this.#waiting.set(sessionId, signIn, now);
    return signIn;
  }

  find(sessionId: string, now: number): WebSignIn | null {
    return this.#waiting.get(sessionId.toLowerCase(), now);
  }

  close({ sessionId }: WebSignIn): void {
    this.#waiting.delete(sessionId);
  }
}
