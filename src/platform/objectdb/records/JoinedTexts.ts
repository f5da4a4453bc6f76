// All values of a text property in one string: looking through that takes a fraction of the time that a look at each record
// takes. It is joined anew after changes, so the searches while somebody types share one.
import type { ClassRecords } from './ClassRecords.ts';
import { firstPlace } from './firstPlace.ts';
import type { StoredRecord } from './StoredRecord.ts';

const BETWEEN = '\0';

export class JoinedTexts {
  readonly #records: ClassRecords;
  readonly #name: string;
  #position = -1;
  #owners: StoredRecord[] = [];
  /** Where the text of each owner ends. */
  #ends: number[] = [];
  #joined = '';

  constructor(records: ClassRecords, name: string) {
    this.#records = records;
    this.#name = name;
  }

  /** The records that can have such a part, or null when there are more than `most`. */
  find(part: RegExp, most: number): ReadonlySet<StoredRecord> | null {
    this.#catchUp();
    const found = new Set<StoredRecord>();
    const pattern = new RegExp(part, `${part.flags}g`);
    for (let match = pattern.exec(this.#joined); match; match = pattern.exec(this.#joined)) {
      if (found.size >= most) return null;
      const place = firstPlace(this.#ends, (end) => end >= match.index);
      found.add(this.#owners[place]!);
      pattern.lastIndex = this.#ends[place]! + BETWEEN.length;
    }
    return found;
  }

  #catchUp(): void {
    const { log, byId } = this.#records;
    if (this.#position === log.end) return;
    this.#position = log.markRead();
    this.#owners = [...byId.values()].filter((record) => record.$get(this.#name) !== null);
    const texts = this.#owners.map((record) => record.$get(this.#name) as string);
    let end = -BETWEEN.length;
    this.#ends = texts.map((text) => (end += BETWEEN.length + text.length));
    this.#joined = texts.join(BETWEEN);
  }
}
