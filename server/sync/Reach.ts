// What an account may write of one class, and what has gone out of its reach.
import { isDeleted } from '#core/schema/bookkeeping.ts';
import type { Backend } from '../Backend.ts';
import type { Place } from '../storage/placeOf.ts';
import type { RecordStore, WireRecord } from '../storage/RecordStore.ts';
import type { Properties } from './readRecord.ts';

/** Tasks, and what makes them a series. */
export const isInLists = (modelName: string): boolean =>
  ['TaskV1', 'RecurringTaskV1', 'RecurringTaskDateRecord'].includes(modelName);

export class Reach {
  readonly modelName: string;
  readonly account: string;
  readonly records: RecordStore;
  readonly #backend: Backend;
  readonly #lists: ReadonlySet<string>;

  constructor(backend: Backend, account: string, modelName: string) {
    this.modelName = modelName;
    this.account = account;
    this.records = backend.records;
    this.#backend = backend;
    this.#lists = new Set(backend.records.listsOf(account));
  }

  get now(): number {
    return this.#backend.world.clock();
  }

  /** The server's: dates that seem to be ahead may be right then. */
  get mayClockBeLate(): boolean {
    return this.#backend.starts.mayBeLate(this.now);
  }

  newId(): string {
    return this.#backend.newId();
  }

  placeOf(record: WireRecord): Place {
    return this.records.placeOf(this.modelName, record);
  }

  mayWrite({ owner, list }: Place): boolean {
    return list ? this.#lists.has(list) : owner === this.account;
  }

  /** Whether the account may write where the record lies. */
  isInReach(record: WireRecord): boolean {
    return this.mayWrite(this.placeOf(record)) && !this.isInLostList(record);
  }

  /** Not by the account's doing: lists are made here, so the server has lost it. */
  isInLostList(record: WireRecord): boolean {
    const isListed = isInLists(this.modelName) && Boolean(record.categoryId);
    return isListed && this.placeOf(record).list === null;
  }

  isInDeletedSubList({ subCategoryId }: WireRecord): boolean {
    const subList = subCategoryId ? this.records.get('TaskCategory', subCategoryId as string) : null;
    return isDeleted(subList?.docStatus as number | null | undefined);
  }

  isOthers({ createdBy }: Properties): boolean {
    return Boolean(createdBy) && createdBy !== this.account;
  }

  /** After a loss, what somebody else has made is theirs to bring back. Another member may do so once they had their time. */
  isMakersToReturn(version: Properties, { list }: Place): boolean {
    const { starts, lists, world } = this.#backend;
    return (
      list !== null &&
      this.#lists.has(list) &&
      this.isOthers(version) &&
      starts.isMakersTurn(list, world.clock()) &&
      lists.isMember(list, version.createdBy as string)
    );
  }
}
