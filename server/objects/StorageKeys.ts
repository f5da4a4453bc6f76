// Temporary credentials of the object storage. Kept in memory: after a restart, a device asks for new ones.
import { ExpiringMap } from '../ExpiringMap.ts';
import { type Random, randomText } from '../secrets.ts';

interface StorageKey {
  AccessKeyId: string;
  AccessKeySecret: string;
  SecurityToken: string;
  /** An ISO text. */
  Expiration: string;
}

interface KeyOwner {
  key: StorageKey;
  account: string;
  expiresAt: number;
}

const HOUR = 60 * 60_000;
const ID_BYTES = 12;
const SECRET_BYTES = 32;

export class StorageKeys {
  readonly #random: Random;
  /** Expired ones are told apart from unknown ones for a while. */
  readonly #byId = new ExpiringMap<KeyOwner>(2 * HOUR);

  constructor(random: Random) {
    this.#random = random;
  }

  issue(account: string, now: number): StorageKey {
    const expiresAt = now + HOUR;
    const key = {
      AccessKeyId: `STS.${randomText(this.#random, ID_BYTES)}`,
      AccessKeySecret: randomText(this.#random, SECRET_BYTES),
      SecurityToken: randomText(this.#random, SECRET_BYTES),
      Expiration: new Date(expiresAt).toISOString(),
    };
    this.#byId.set(key.AccessKeyId, { key, account, expiresAt }, now);
    return key;
  }

  find(accessKeyId: string, now: number): KeyOwner | null {
    return this.#byId.get(accessKeyId, now);
  }
}
