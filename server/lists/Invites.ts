// Invitations to shared lists. Their ids can't be guessed, and the list's creator still has to let people in.
import type { DatabaseSync, StatementSync } from 'node:sqlite';
import type { Random } from '../secrets.ts';

interface Invite {
  list: string;
  inviter: string;
}

const ID_BYTES = 16;

export class Invites {
  readonly #random: Random;
  readonly #add: StatementSync;
  readonly #idOf: StatementSync;
  readonly #find: StatementSync;

  constructor(database: DatabaseSync, random: Random) {
    this.#random = random;
    this.#add = database.prepare('INSERT OR IGNORE INTO invites (list, inviter, id) VALUES (?, ?, ?)');
    this.#idOf = database.prepare('SELECT id FROM invites WHERE list = ? AND inviter = ?');
    this.#find = database.prepare('SELECT list, inviter FROM invites WHERE id = ?');
  }

  /** The same one each time, so that links already sent stay good. */
  idFor({ list, inviter }: Invite): string {
    this.#add.run(list, inviter, Buffer.from(this.#random(ID_BYTES)).toString('hex'));
    return (this.#idOf.get(list, inviter) as { id: string }).id;
  }

  find(id: string): Invite | null {
    return (this.#find.get(id) as Invite | undefined) ?? null;
  }
}
