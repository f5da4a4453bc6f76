// What of a record two devices can change without getting in each other's way.
import type { Classes } from '#platform/objectdb/schema.ts';
import { bookkeeping, looseStamps } from './bookkeeping.ts';

type Rows<Name extends keyof Classes> = readonly (readonly (keyof Classes[Name] & string)[])[];

const PLACE = ['categoryId', 'subCategoryId', 'createdBy'] as const;

/**
 * Properties of one row only make sense together. Those that stand in no row are one more part: for a task its date and
 * reminder. Each setting is a choice of its own, though. A class that is missing here is changed as a whole.
 */
const PARTS: { readonly [Name in keyof Classes]?: Rows<Name> } = {
  User: [['name'], ['profilePicUrl'], ['theme']],
  Tag: [['title']],
  TaskV1: [
    ['title'],
    ['detail'],
    ['level'],
    ['tagId', 'tag'],
    ['status', 'finishedAt', 'abandonedAt', 'finishedDate'],
    ['subTasks'],
    ['attachment'],
    PLACE,
    ['sortTime', 'sortRank', 'sortCreatedAt', 'sorted'],
    ['recurringTaskId', 'repeat'],
  ],
  RecurringTaskV1: [PLACE, ['finishBeforeDate', 'finishBeforeDateOnly']],
  RecurringTaskDateRecord: [PLACE],
  TaskCategory: [['title'], ['remark'], ['sorted']],
  Note: [['title'], ['content'], ['rating'], ['emotion'], ['attachment', 'imgUrl']],
  Diary: [['title'], ['content'], ['mood'], ['weather'], ['location'], ['images']],
  Anniversary: [['title']],
  Theme: [['title'], ['colors', 'isDark']],
  Preference: [
    ['themeId', 'darkThemeId', 'themeMode', 'themeLightAt', 'themeDarkAt'],
    ['diaryPassword', 'diaryBiometricEnabled', 'diaryLockTimeoutMinutes'],
  ],
};

export const hasParts = (modelName: string): boolean => modelName in PARTS;

/** Its time is that of the last change of anything: so any later change undoes a deletion. */
export const FRAME = 'updatedAt';
const frame = { _id: null, ...looseStamps, ...bookkeeping };

/** A part is named after its first property. */
export function partOf(modelName: string, property: string): string {
  if (property in frame) return FRAME;
  const rows: readonly (readonly string[])[] = PARTS[modelName as keyof Classes] ?? [];
  const alone = modelName === 'Preference' ? property : 'rest';
  return rows.find((row) => row.includes(property))?.[0] ?? alone;
}

/** The one text of a record that people add to: of two versions both count. Of a title the later one does. */
export const longTextOf = (modelName: string): string | null =>
  modelName === 'TaskV1' ? 'detail' : ['Note', 'Diary'].includes(modelName) ? 'content' : null;

/** Each item of these lists is a part too: one device may add a picture while another deletes one. */
export const ITEM_LISTS = ['attachment', 'images', 'subTasks'] as const;

export const isItemList = (property: string): boolean => (ITEM_LISTS as readonly string[]).includes(property);
