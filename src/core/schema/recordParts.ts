// What of a record two devices can change without getting in each other's way.
import type { Classes } from '#platform/objectdb/schema.ts';
import { bookkeeping, looseStamps } from './bookkeeping.ts';
import type { Task } from './Task.ts';

/** Of every record: its time is that of the last change of anything, so any later change undoes a deletion. */
export const FRAME = 'updatedAt';
const frame = { _id: null, ...looseStamps, ...bookkeeping };

/** The part that each property of a task belongs to. Date, reminder and whatever else goes with them are the "rest". */
const TASK = {
  title: 'title',
  detail: 'detail',
  level: 'level',
  tagId: 'tagId',
  tag: 'tagId',
  status: 'status',
  finishedAt: 'status',
  abandonedAt: 'status',
  finishedDate: 'status',
  subTasks: 'subTasks',
  attachment: 'attachment',
  categoryId: 'categoryId',
  subCategoryId: 'categoryId',
  createdBy: 'categoryId',
  sortTime: 'sortTime',
  sortRank: 'sortTime',
  sortCreatedAt: 'sortTime',
  sorted: 'sortTime',
  recurringTaskId: 'recurringTaskId',
  repeat: 'recurringTaskId',
  generatedAt: 'recurringTaskId',
  generatedDateOnly: 'recurringTaskId',
  time: 'rest',
  isWhole: 'rest',
  dateOnly: 'rest',
  timezone: 'rest',
  timezoneMode: 'rest',
  reminderConfig: 'rest',
  remindId: 'rest',
  anniversaryId: 'rest',
  updatedBy: 'rest',
} as const satisfies Record<Exclude<keyof typeof Task.props, keyof typeof frame>, string>;
export type TaskPart = (typeof TASK)[keyof typeof TASK];

type Rows<Name extends keyof Classes> = readonly (readonly (keyof Classes[Name] & string)[])[];

const PLACE = ['categoryId', 'subCategoryId', 'createdBy'] as const;

/**
 * Of all other classes: the properties of one row only make sense together. Those that stand in no row are one more part. Each setting is
 * a choice of its own, though. A class that is missing here is changed as a whole.
 */
const PARTS: { readonly [Name in Exclude<keyof Classes, 'TaskV1'>]?: Rows<Name> } = {
  User: [['name'], ['profilePicUrl'], ['theme']],
  Tag: [['title']],
  RecurringTaskV1: [PLACE, ['finishBeforeDate', 'finishBeforeDateOnly']],
  RecurringTaskDateRecord: [PLACE],
  TaskCategory: [['title'], ['remark'], ['sorted']],
  Note: [['title'], ['content'], ['rating'], ['emotion'], ['attachment', 'imgUrl']],
  Diary: [['title'], ['content'], ['mood'], ['weather'], ['location'], ['images']],
  Anniversary: [['title']],
  Theme: [['title'], ['colors', 'isDark']],
  Preference: [
    ['themeLightAt', 'themeDarkAt'],
    ['diaryPassword', 'diaryBiometricEnabled', 'diaryLockTimeoutMinutes'],
  ],
};

export const hasParts = (modelName: string): boolean => modelName === 'TaskV1' || modelName in PARTS;

/** A part is named after its first property. */
export function partOf(modelName: string, property: string): string {
  if (property in frame) return FRAME;
  if (modelName === 'TaskV1') return (TASK as Record<string, TaskPart | undefined>)[property] ?? 'rest';
  const rows: readonly (readonly string[])[] = PARTS[modelName as keyof typeof PARTS] ?? [];
  const alone = modelName === 'Preference' ? property : 'rest';
  return rows.find((row) => row.includes(property))?.[0] ?? alone;
}

/** The one text of a record that people add to: of two versions both count. Of a title the later one does. */
export const longTextOf = (modelName: string): string | null =>
  modelName === 'TaskV1' ? 'detail' : ['Note', 'Diary'].includes(modelName) ? 'content' : null;

/** Each item of these lists is a part too: one device may add a picture while another deletes one. */
export const ITEM_LISTS = ['attachment', 'images', 'subTasks'] as const;

export const isItemList = (property: string): boolean => (ITEM_LISTS as readonly string[]).includes(property);
