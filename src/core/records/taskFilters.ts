// The filters that a user sets on a task view.
import type { Results } from '#platform/objectdb/Results.ts';

export const FilterType = { TAG: 0, REPEAT: 1, LEVEL: 2, CATEGORY: 3 } as const;
export type FilterType = (typeof FilterType)[keyof typeof FilterType];

export type TaskFilter =
  | { type: typeof FilterType.TAG; data: readonly string[] }
  | { type: typeof FilterType.REPEAT | typeof FilterType.LEVEL; data: readonly number[] }
  | {
      type: typeof FilterType.CATEGORY;
      categoryId?: string | null;
      subCategoryId?: string | null;
      /** The whole list with all its sub-lists. */
      isAll?: boolean;
    };

/** Narrows tasks, or (by default) rules of series, which are judged by their master task. */
export const applyFilters = <T>(
  results: Results<T>,
  filters: readonly TaskFilter[],
  onTasks = false,
): Results<T> => filters.reduce((rows, filter) => applyFilter(rows, filter, onTasks ? '' : 'task.'), results);

function applyFilter<T>(rows: Results<T>, filter: TaskFilter, task: string): Results<T> {
  if (filter.type === FilterType.CATEGORY) {
    const { categoryId = null, subCategoryId = null, isAll } = filter;
    if (isAll) return rows.filtered(`${task}categoryId==$0`, categoryId);
    return rows.filtered(`${task}categoryId==$0 AND ${task}subCategoryId==$1`, categoryId, subCategoryId);
  }
  if (filter.data.length === 0) return rows;
  switch (filter.type) {
    case FilterType.TAG:
      return rows.filtered(
        `(${task}tagId != nil AND ${task}tagId IN $0) OR (${task}tagId == nil AND ${task}tag._id IN $0)`,
        filter.data,
      );
    case FilterType.REPEAT:
      return rows.filtered(`${task}repeat IN $0`, filter.data);
    case FilterType.LEVEL:
      return rows.filtered(`${task}level IN $0`, filter.data);
    default:
      return rows;
  }
}
