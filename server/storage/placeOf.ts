// Where a record belongs: to a person or, within a list, to everybody who is in that list.
import { SUB_LIST } from '#core/schema/TaskCategory.ts';
import type { WireRecord } from './RecordStore.ts';

export interface Place {
  owner: string;
  list: string | null;
}

/** Owns what every account gets: holidays, emotions, official themes. */
export const EVERYBODY = 'everybody';

const OWNER_PROPERTIES: Record<string, string> = {
  User: '_id',
  userData: 'qbid',
  ListMember: 'userid',
  ListNotification: 'userId',
};

export const isSubList = ({ type }: WireRecord): boolean => type === SUB_LIST;

function listOf(model: string, record: WireRecord): unknown {
  switch (model) {
    case 'TaskCategory':
      return isSubList(record) ? record.mainListId : record._id;
    case 'ListMember':
    case 'TaskV1':
    case 'RecurringTaskV1':
    case 'RecurringTaskDateRecord':
      return record.categoryId;
    default:
      return null;
  }
}

/** `findList` gives the list of a list or sub-list. One that nobody knows counts as none: its records stay with their owner. */
export function placeOf(model: string, record: WireRecord, findList: (id: string) => string | null): Place {
  const owner = (record[OWNER_PROPERTIES[model] ?? 'createdBy'] as string | null) ?? EVERYBODY;
  const list = (listOf(model, record) as string | null) || null;
  return { owner, list: list === null || list === record._id ? list : findList(list) };
}

/** Whose log the record's changes go to. */
export const scopeOf = ({ owner, list }: Place): string => list ?? owner;
