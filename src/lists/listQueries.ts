// Lists and sub-lists for components: live, as plain copies, in the order that the user gave them.
import { useMemo } from 'react';
import { type Plain, toJSONPure } from '#core/records/plainData.ts';
import { useQuery } from '#core/screen/useQuery.ts';
import { SUB_LIST, TaskCategory } from '#core/schema/TaskCategory.ts';
import { taskListSort } from './listOrder.ts';

type PureList = Plain<TaskCategory>;

/** All lists without their sub-lists; with an id that list or sub-list alone. */
export function useMainCategoryList(id?: string): PureList[] {
  const lists = useQuery(TaskCategory);
  return useMemo(
    () => inOrder(id ? lists.filtered('_id == $0', id).items : lists.filtered('type != $0', SUB_LIST).items),
    [lists, id],
  );
}

export function useSubTaskList(mainListId: string): PureList[] {
  const lists = useQuery(TaskCategory);
  return useMemo(() => inOrder(lists.filtered('mainListId == $0', mainListId).items), [lists, mainListId]);
}

/** One list or sub-list, live and as a copy; both null when there is none. */
export function usePureTaskList(id: string | null | undefined): {
  eTaskList: TaskCategory | null;
  pureTaskList: PureList | null;
} {
  const lists = useQuery(TaskCategory);
  return useMemo(() => {
    const eTaskList = (id && lists.filtered('_id == $0', id).items[0]) || null;
    return { eTaskList, pureTaskList: toJSONPure(eTaskList) };
  }, [lists, id]);
}

const inOrder = (lists: readonly TaskCategory[]): PureList[] => lists.toSorted(taskListSort).map(toJSONPure);
