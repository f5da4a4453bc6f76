// A list's tasks in sections by date and state.
import { type DateInput, getTomorrow, toDate } from '#core/dates/day.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import {
  andCond,
  cond,
  type Condition,
  expiredFilter,
  filterBy,
  fromDayFilter,
  onDayFilter,
  unfinishedFilter,
} from '#core/records/taskConditions.ts';
import { SharedCommon } from '#core/shared/SharedCommon.ts';
import { Task } from '#core/schema/Task.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import type { Results } from '#platform/objectdb/Results.ts';
import { Remembered } from '#tasks/observers/Remembered.ts';
import { TaskQuery } from '#tasks/queries/TaskQuery.ts';
import {
  TASK_HEADER_EXPIRED,
  TASK_HEADER_FINISHED,
  TASK_HEADER_FUTURE,
  TASK_HEADER_ISABANDONED,
  TASK_HEADER_TIME_NONE,
  TASK_HEADER_TODAY,
} from '#tasks/order/sectionIds.ts';
import { getRankDir, sortTasks } from '#tasks/order/taskSort.ts';

/** Tasks of one list. Without any id: the inbox. */
export interface ListScope {
  eid?: string;
  /** null: what lies in no sub-list. */
  subEid?: string | null;
  /** With all sub-lists. */
  isAll?: boolean;
}

export interface DatedSection {
  readonly key: string;
  readonly title: string;
  /** In the order shown; never empty. */
  readonly data: readonly Task[];
}

/** The tasks of series are in none: their rules have a list of their own. */
export function tasksOf(database: Database, { eid, subEid, isAll }: ListScope): Results<Task> {
  const tasks = activeObjects(database, Task);
  if (!eid && !subEid) return TaskQuery.collection(tasks, SharedCommon.user);
  return TaskQuery.byCategory(tasks, eid ?? null, isAll ? undefined : (subEid ?? null));
}

/** After a change only the sections that it touches are put in order again. */
export function readSections(tasks: Results<Task>, today: DateInput) {
  const parts = describeSections(today).map(({ key, title, condition }) => ({
    key,
    title,
    tasks: filterBy(tasks, condition),
    section: new Remembered<DatedSection>(),
  }));
  return (memory: Remembered<readonly DatedSection[]>): readonly DatedSection[] => {
    const sections = parts
      .map(({ key, title, tasks, section }) =>
        section.get([tasks.current(), getRankDir()], () => ({ key, title, data: sortTasks(tasks) })),
      )
      .filter(({ data }) => data.length > 0);
    return memory.get(sections, () => sections);
  };
}

const open = (condition: Condition) => andCond(condition, unfinishedFilter);

function describeSections(day: DateInput): { key: string; title: string; condition: Condition }[] {
  const today = toDate(day);
  return [
    { key: TASK_HEADER_EXPIRED, title: '已过期', condition: open(expiredFilter(today)) },
    { key: TASK_HEADER_TODAY, title: '今日', condition: open(onDayFilter(today)) },
    { key: TASK_HEADER_FUTURE, title: '未来', condition: open(fromDayFilter(getTomorrow(today))) },
    { key: TASK_HEADER_TIME_NONE, title: '无日期', condition: open(cond('time==null')) },
    { key: TASK_HEADER_FINISHED, title: '已完成', condition: cond('status==2') },
    { key: TASK_HEADER_ISABANDONED, title: '已放弃', condition: cond('status==3') },
  ];
}
