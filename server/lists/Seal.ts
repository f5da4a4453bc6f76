// Marks what the server has said of somebody's membership, so that it can believe a device that says it again.
import { createHmac } from 'node:crypto';
import type { DatabaseSync } from 'node:sqlite';
import { isSameSecret } from '../secrets.ts';

/** Of a `ListMember`. */
interface Fact {
  userid: string;
  categoryId: string;
  status: number;
  updatedAt: string;
}

export class Seal {
  /** Goes into each backup with the other data. */
  readonly #key: Uint8Array;

  constructor(database: DatabaseSync) {
    ({ key: this.#key } = database.prepare('SELECT key FROM sealKey').get() as { key: Uint8Array });
  }

  /** `secret`: what nobody but the account and this server knows. Whoever takes its lost id has another one. */
  make({ userid, categoryId, status, updatedAt }: Fact, secret: string): string {
    const text = [userid, secret, categoryId, status, updatedAt].join(' ');
    return createHmac('sha256', this.#key).update(text).digest('base64url');
  }

  isOn(fact: Fact, secret: string, seal: string): boolean {
    return isSameSecret(this.make(fact, secret), seal);
  }
}
