// Lists and who belongs to them. What the members do with a list's contents goes through the sync.
import type { DatabaseSync } from 'node:sqlite';
import { DOC_STATUS, isDeleted } from '#core/schema/bookkeeping.ts';
import { ListMember } from '#core/schema/ListMember.ts';
import { ListNotification } from '#core/schema/ListNotification.ts';
import { TaskCategory } from '#core/schema/TaskCategory.ts';
import { User } from '#core/schema/User.ts';
import { newRecord, newStamps } from '../storage/newRecord.ts';
import { isSubList } from '../storage/placeOf.ts';
import { laterThan, type RecordStore, type WireRecord } from '../storage/RecordStore.ts';
import { listMadeAt, Seal } from './Seal.ts';

export const MEMBER_STATUS = { CREATOR: 0, APPLICANT: 1, JOINED: 2, REJECTED: 3, LEFT: 4 } as const;
export type MemberStatus = (typeof MEMBER_STATUS)[keyof typeof MEMBER_STATUS];

/** `type` of a notice in the inbox. */
export const NOTICE = { APPLIED: 0, JOINED: 1, REJECTED: 2, DELETED: 3, REMOVED: 4 } as const;
type Notice = (typeof NOTICE)[keyof typeof NOTICE];

export const MOST_LISTS = 99;
export const MOST_MEMBERS = 20;

const CONTENTS = ['TaskV1', 'RecurringTaskV1', 'RecurringTaskDateRecord'];

/** A membership as the server has sent it. */
export interface SealedMember {
  userid: string;
  categoryId: string;
  status: number;
  updatedAt: string;
  seal: string;
}

interface Tools {
  database: DatabaseSync;
  records: RecordStore;
  newId: () => string;
  clock: () => number;
}

const isCreator = ({ status }: SealedMember) => status === MEMBER_STATUS.CREATOR;

const isPresent = ({ docStatus }: WireRecord) => !isDeleted(docStatus as number);

/** Epoch milliseconds, which no device can change. 0 for lists that are older than this property. */
const madeAtOf = ({ madeAt = 0 }: WireRecord) => madeAt as number;

const timeOf = ({ updatedAt }: WireRecord) => Date.parse(updatedAt as string);

const belongs = (status: unknown) => status === MEMBER_STATUS.CREATOR || status === MEMBER_STATUS.JOINED;

/** The others in the list see who it is: those who belong to it, and those who would like to. */
const isShown = (status: unknown) => belongs(status) || status === MEMBER_STATUS.APPLICANT;

/** What the members learn of one another: name and picture. */
export function toMember(user: WireRecord): WireRecord {
  const { _id, name, profilePicUrl, isFormal, createdAt, updatedAt, serverUpdatedAt, docStatus } = user;
  const shown = { _id, name, profilePicUrl, isFormal, createdAt, updatedAt, serverUpdatedAt, docStatus };
  return newRecord(User, shown);
}

export class SharedLists {
  readonly #tools: Tools;
  readonly #seal: Seal;

  constructor(tools: Tools) {
    this.#tools = tools;
    this.#seal = new Seal(tools.database);
  }

  create(creator: string, title: string, id = this.#tools.newId()): string {
    const madeAt = this.#tools.clock();
    this.#add(creator, { _id: id, title, madeAt, ...newStamps(madeAt) }, madeAt);
    return id;
  }

  /** A list that its creator's device has already, with a title that the device will send. Whatever is sealed of its members is later. */
  takeIn(creator: string, id: string, madeAt = this.#tools.clock()): void {
    this.#add(creator, { _id: id, title: '', madeAt, ...newStamps(0) }, 0);
  }

  /**
   * What was decided after the backup was made that the server goes on with. The devices still know it, and the seals tell that they
   * haven't made it up.
   */
  *bringBack(members: readonly SealedMember[]): Generator<void> {
    // Without its creator there is no list that the others could be in.
    for (const member of [...members.filter(isCreator), ...members.filter((each) => !isCreator(each))]) {
      if (this.#isSealed(member)) yield* this.#bringBackMember(member);
      yield;
    }
  }

  /** A list or sub-list that is not deleted. */
  find(id: string): WireRecord | null {
    const list = this.#tools.records.get('TaskCategory', id);
    return list && isPresent(list) ? list : null;
  }

  /** Applicants are none yet. */
  isMember(list: string, account: string): boolean {
    return this.#tools.records.listsOf(account).includes(list);
  }

  isFull(list: string): boolean {
    return this.#members(list).filter(({ status }) => belongs(status)).length >= MOST_MEMBERS;
  }

  hasRoomFor(account: string): boolean {
    return this.#tools.records.listsOf(account).length < MOST_LISTS;
  }

  statusOf(list: string, account: string): MemberStatus | null {
    return (this.#membership(list, account)?.status ?? null) as MemberStatus | null;
  }

  /** With all that follows: the account gets or loses the list, and the others in it see who that is. */
  setStatus(list: string, account: string, status: MemberStatus, time = this.#tools.clock()): void {
    const { records, newId } = this.#tools;
    const known = this.#membership(list, account);
    const made = { _id: newId(), userid: account, categoryId: list, ...newStamps(time) };
    const member = { ...made, ...known, status, updatedAt: laterThan(known?.updatedAt, time) };
    const madeAt = madeAtOf(records.get('TaskCategory', list)!);
    const seal = this.#seal.make(member, madeAt, this.#secretOf(member)!);
    records.put('ListMember', newRecord(ListMember, { ...member, seal }));
    // The server has lost the account. Once that is back, it counts that it has left.
    if (!records.get('User', account)) return;
    this.#listInAccount(list, account, belongs(status));
    if (isShown(status)) records.enterList(account, list);
    else this.#leave(list, account);
  }

  /**
   * Its contents go with it, as old as they were: what somebody has written there meanwhile must not lose against the
   * deletion. Nobody belongs to the list afterwards.
   */
  *close(list: WireRecord): Generator<void> {
    const { records, clock } = this.#tools;
    const deletion = {
      docStatus: DOC_STATUS.SOFT_DELETE,
      softDeletedAt: new Date(clock()).toISOString(),
    };
    yield* this.#changeContents(list._id, isPresent, deletion);
    // Who asks twice is answered twice, and the others hear of it once.
    if (!this.find(list._id)) return;
    for (const record of records.inList(list._id, 'TaskCategory').filter(isPresent))
      records.remove('TaskCategory', record);
    this.#dismissMembers(list);
  }

  /** A list goes with its contents, a sub-list without them. */
  *delete(id: string, account: string): Generator<void, 'deleted' | 'unknown' | 'notCreator'> {
    const list = this.find(id);
    const mainList = list && isSubList(list) ? this.find(list.mainListId as string) : list;
    if (!list || !mainList || !this.isMember(mainList._id, account)) return 'unknown';
    if (![list.createdBy, mainList.createdBy].includes(account)) return 'notCreator';
    if (isSubList(list)) yield* this.#closeSubList(list);
    else yield* this.close(list);
    return 'deleted';
  }

  /** `sender`: the list's creator unless given. */
  notify(receiver: string, type: Notice, list: WireRecord, sender = list.createdBy as string): void {
    const { records, newId, clock } = this.#tools;
    const user = records.get('User', sender);
    const notice = {
      _id: newId(),
      userId: receiver,
      createdBy: receiver,
      type,
      hasRead: false,
      category: { categoryId: list._id, categoryName: list.title },
      createUser: { name: user?.name ?? '', avatar: user?.profilePicUrl ?? null },
      ...newStamps(clock()),
    };
    records.put('ListNotification', newRecord(ListNotification, notice));
  }

  /**
   * Before an account is deleted. It leaves no name in its lists; those that it has made go on with whoever has been there longest, and
   * only where there is nobody else they go too.
   */
  *removeAccount(account: string): Generator<void> {
    const { records } = this.#tools;
    const nameless = { ...toMember(records.get('User', account)!), name: '已注销用户', profilePicUrl: null };
    for (const { categoryId } of records.list(account, 'ListMember')) {
      const list = records.get('TaskCategory', categoryId as string);
      if (!list) continue;
      const isOwn = list.createdBy === account;
      const heir = isOwn && isPresent(list) ? this.#longestMember(list._id) : null;
      if (isOwn && !heir) {
        this.#forget(list);
        yield;
        continue;
      }
      if (heir) this.#handOver(list, heir);
      else this.setStatus(list._id, account, MEMBER_STATUS.LEFT);
      records.leaveList(account, list._id, nameless);
    }
  }

  /** Its tasks stay in the list, as old as they were: an edit that is still on its way to the server must win. */
  *#closeSubList(subList: WireRecord): Generator<void> {
    const isInIt = ({ subCategoryId }: WireRecord) => subCategoryId === subList._id;
    yield* this.#changeContents(subList.mainListId as string, isInIt, { subCategoryId: null });
    // Last, so that a server that was killed on the way can be asked again.
    if (this.find(subList._id)) this.#tools.records.remove('TaskCategory', subList);
  }

  /** First in steps, then at once what has been added or changed meanwhile. */
  *#changeContents(
    list: string,
    isMeant: (record: WireRecord) => boolean,
    changes: Partial<WireRecord>,
  ): Generator<void> {
    const { records } = this.#tools;
    for (const model of CONTENTS) {
      for (const { _id } of records.inList(list, model).filter(isMeant)) {
        const found = records.find(model, _id);
        if (found?.place.list === list && isMeant(found.record))
          records.put(model, { ...found.record, ...changes });
        yield;
      }
    }
    for (const model of CONTENTS) {
      for (const record of records.inList(list, model).filter(isMeant)) {
        records.put(model, { ...record, ...changes });
      }
    }
  }

  #dismissMembers(list: WireRecord): void {
    for (const { userid, status } of this.#members(list._id)) {
      if (!isShown(status)) continue;
      const account = userid as string;
      this.#listInAccount(list._id, account, false);
      if (status !== MEMBER_STATUS.CREATOR) this.#leave(list._id, account);
      if (status === MEMBER_STATUS.JOINED) this.notify(account, NOTICE.DELETED, list);
    }
  }

  #isSealed(member: SealedMember): boolean {
    const secret = this.#secretOf(member);
    return secret !== null && this.#seal.isOn(member, secret, member.seal);
  }

  *#bringBackMember(member: SealedMember): Generator<void> {
    const { userid: account, categoryId: id, status } = member;
    const time = Date.parse(member.updatedAt);
    const madeAt = listMadeAt(member.seal);
    if (isCreator(member)) yield* this.#bringBackList(id, account, madeAt);

    const list = this.find(id);
    // Whoever was in a list has no place in another one with its id.
    if (!list || isSubList(list) || madeAtOf(list) !== madeAt) return;
    const known = this.#membership(id, account);
    if (known && timeOf(known) >= time) return;
    if (!isCreator(member) || list.createdBy === account) {
      this.setStatus(id, account, status as MemberStatus, time);
      return;
    }
    const holder = this.#membership(id, list.createdBy as string);
    const hasLeft = holder?.status !== MEMBER_STATUS.CREATOR || timeOf(holder) < time;
    if (hasLeft) this.#handOver(list, account, time);
  }

  /** Unless it is there. Who knew the id of the lost list may have given it to another one, which is younger and has to go. */
  *#bringBackList(id: string, creator: string, madeAt: number): Generator<void> {
    const { records } = this.#tools;
    const subList = records.get('TaskCategory', id);
    if (subList && isSubList(subList)) yield* this.#closeSubList(subList);

    const found = records.get('TaskCategory', id);
    const list = found && !isSubList(found) ? found : null;
    const isThere = list !== null && madeAtOf(list) <= madeAt;
    // An account with this id would get all that is in the list.
    if (isThere || records.get('User', id)) return;
    if (list?.createdBy === creator) {
      // Their device has brought it before it said anything of it.
      records.put('TaskCategory', { ...list, madeAt });
      return;
    }
    if (list) this.#forget(list);
    this.takeIn(creator, id, madeAt);
  }

  /**
   * For the seal: the id of a record that only the account's own devices get. That somebody is not in a list needs none, so it can also be
   * told of an account that the server has lost.
   */
  #secretOf({ userid, status }: { userid: string; status: number }): string | null {
    return isShown(status) ? (this.#tools.records.list(userid, 'userData')[0]?._id ?? null) : '';
  }

  #add(creator: string, list: WireRecord, time: number): void {
    this.#tools.records.put('TaskCategory', newRecord(TaskCategory, { ...list, createdBy: creator }));
    this.setStatus(list._id, creator, MEMBER_STATUS.CREATOR, time);
  }

  /** With all that is in it. Its id stays taken: whoever was in it would take another one for the same. */
  #forget(list: WireRecord): void {
    const { records, clock } = this.#tools;
    const { _id, createdBy, madeAt } = list;
    if (isPresent(list)) this.#dismissMembers(list);
    records.forgetList(_id);
    const ended = newRecord(TaskCategory, { _id, title: '', createdBy, madeAt, ...newStamps(clock()) });
    records.remove('TaskCategory', ended);
  }

  /** Since they were let in for the last time. */
  #longestMember(list: string): string | null {
    const joined = this.#members(list).filter(({ status }) => status === MEMBER_STATUS.JOINED);
    const [first] = joined.toSorted((a, b) => timeOf(a) - timeOf(b));
    return (first?.userid as string | undefined) ?? null;
  }

  /** `heir` is its creator from then on, with all rights; who was so before is no longer in it. */
  #handOver(list: WireRecord, heir: string, time?: number): void {
    this.setStatus(list._id, list.createdBy as string, MEMBER_STATUS.LEFT, time);
    this.#tools.records.change('TaskCategory', list, { createdBy: heir });
    this.setStatus(list._id, heir, MEMBER_STATUS.CREATOR, time);
  }

  #members(list: string): WireRecord[] {
    return this.#tools.records.inList(list, 'ListMember');
  }

  #membership(list: string, account: string): WireRecord | null {
    return this.#tools.records.ownInList(account, list, 'ListMember')[0] ?? null;
  }

  #leave(list: string, account: string): void {
    const { records } = this.#tools;
    records.leaveList(account, list, toMember(records.get('User', account)!));
  }

  #listInAccount(list: string, account: string, isIn: boolean): void {
    const { records } = this.#tools;
    const userData = records.list(account, 'userData')[0]!;
    const others = (userData.openListIds as string[]).filter((id) => id !== list);
    const openListIds = isIn ? [...others, list] : others;
    if (openListIds.length !== (userData.openListIds as string[]).length) {
      records.change('userData', userData, { openListIds });
    }
  }
}
