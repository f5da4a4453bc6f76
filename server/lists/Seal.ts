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

  make({ userid, categoryId, status, updatedAt }: Fact): string {
    const text = [userid, categoryId, status, updatedAt].join(' ');
    return createHmac('sha256', this.#key).update(text).digest('base64url');
  }

  isOn(fact: Fact, seal: string): boolean {
    return isSameSecret(this.make(fact), seal);
  }
}
