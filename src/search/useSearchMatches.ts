// What a keyword finds in each kind of record. The lists show it and the tabs count it.
import { activeObjects } from '#core/records/recordLayer.ts';
import { Anniversary } from '#core/schema/Anniversary.ts';
import { Diary } from '#core/schema/Diary.ts';
import { Note } from '#core/schema/Note.ts';
import { Task } from '#core/schema/Task.ts';
import { TaskCategory } from '#core/schema/TaskCategory.ts';
import type { LiveRecord } from '#platform/objectdb/LiveRecord.ts';
import type { Results } from '#platform/objectdb/Results.ts';
import { useDatabase, useResults } from '#platform/objectdb/useDatabase.ts';
import { useStores, useUser } from '#services/useStores.ts';
import { useAvailableRecurringTask, useOpenListIds } from '#tasks/observers/useRecurringTask.ts';
import { TaskQuery } from '#tasks/queries/TaskQuery.ts';

/** In the order of the tabs. */
export const SEARCH_TABS = {
  task: '任务',
  category: '清单',
  note: '周记',
  diary: '日记',
  anniversary: '纪念日',
} as const;
/**
 * Taken from the keys of `SEARCH_TABS`, so a tab added there stops `countMatches` from compiling
 * until it has a count as well.
 */
export type SearchTabType = keyof typeof SEARCH_TABS;

export const SEARCH_PLACEHOLDER = '搜索任务、清单、周记、纪念日';

/**
 * Follows whatever the hook returns; `countMatches` reads the length of each of its results.
 */
export type SearchMatches = ReturnType<typeof useSearchMatches>;

/** For MobX observers: while the diary is locked, nothing of it is found. */
export function useSearchMatches(keywords: string) {
  const user = useUser();
  const database = useDatabase();
  const { diaryLockStore } = useStores();
  // A list is found when its own id or that of its main list is among these, so a sub-list counts
  // as open through its main list.
  const listIds = useOpenListIds();
  const rules = useAvailableRecurringTask();
  // In `condition`, `$1` is the keyword, since `$0` is taken by the user. The brackets around it
  // matter: the notes ask for content OR title, and without them the title half would no longer be
  // bound to `createdBy` and would find other users' records.
  const own = <Item extends LiveRecord>(records: Results<Item>, condition: string) =>
    records.filtered(`createdBy == $0 AND (${condition})`, user, keywords);
  // Built whether or not the diary is locked. The lock only swaps in a filter that matches
  // nothing, so `useResults` is called in the same order on each render, as hooks must be.
  const diaries = own(activeObjects(database, Diary), 'content CONTAINS[c] $1');
  return {
    tasks: useResults(TaskQuery.search(activeObjects(database, Task), user, keywords).sorted('time', true)),
    rules: useResults(TaskQuery.searchRecurring(rules, keywords)),
    lists: useResults(
      activeObjects(database, TaskCategory).filtered(
        'title CONTAINS[c] $0 AND (_id IN $1 OR mainListId IN $1)',
        keywords,
        listIds,
      ),
    ),
    notes: useResults(
      own(activeObjects(database, Note), 'content CONTAINS[c] $1 OR title CONTAINS[c] $1').sorted(
        'startDate',
        true,
      ),
    ),
    diaries: useResults(
      (diaryLockStore.isLocked ? diaries.filtered('FALSEPREDICATE') : diaries).sorted('date', true),
    ),
    anniversaries: useResults(own(activeObjects(database, Anniversary), 'title CONTAINS[c] $1')),
  };
}

/**
 * Recurring rules are counted with the tasks: 3 tasks and 2 rules show as 5.
 */
export const countMatches = (matches: SearchMatches): Record<SearchTabType, number> => ({
  task: matches.tasks.length + matches.rules.length,
  category: matches.lists.length,
  note: matches.notes.length,
  diary: matches.diaries.length,
  anniversary: matches.anniversaries.length,
});

const MOST_SHOWN = 99;

/**
 * 99 is still written out as "99"; 100 becomes "99+".
 */
export const formatSearchCount = (count: number): string =>
  count > MOST_SHOWN ? `${MOST_SHOWN}+` : String(count);
