// Marks what the server has said of somebody's membership, so that it can believe a device that says it again.
import type { DatabaseSync } from 'node:sqlite';
import { isSameSecret, sealWith } from '../secrets.ts';

/** Of a `ListMember`. */
interface Fact {
  userid: string;
  categoryId: string;
  status: number;
  updatedAt: string;
}

/** What the seal names in front: when the list was made. Another list with its id was made at another time. */
export const listMadeAt = (seal: string): number => Number.parseInt(seal, 10);

export class Seal {
  readonly #sealWith: ReturnType<typeof sealWith>;

  constructor(database: DatabaseSync) {
    this.#sealWith = sealWith(database);
  }

  /** `secret`: what nobody but the account and this server knows. Whoever takes its lost id has another one. */
  make({ userid, categoryId, status, updatedAt }: Fact, madeAt: number, secret: string): string {
    const seal = this.#sealWith('member', userid, secret, categoryId, madeAt, status, updatedAt);
    return `${madeAt}.${seal.toString('base64url')}`;
  }

  isOn(fact: Fact, secret: string, seal: string): boolean {
    return isSameSecret(this.make(fact, listMadeAt(seal), secret), seal);
  }
}
