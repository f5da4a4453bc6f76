// Writes into the log how the stored days of each series rank against its virtual ones. A virtual day has no rank of its own: it
// takes that of the master task, from which a stored day can drift.
import { format } from 'date-fns';
import { Logger } from '#core/diagnostics/Logger.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { isDeleted } from '#core/schema/bookkeeping.ts';
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import { Task, TaskStatus } from '#core/schema/Task.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { getSortCreatedAtFromTask, getSortRankFromTask } from '#tasks/order/taskSort.ts';

const report = new Logger('[周期排序] ');

const EXPLANATION =
  '虚拟任务 sortRank 为空，有效键 = 源任务的 -sortCreatedAt；sortCreatedAt 为空时用源任务 createdAt。派生改了 createdAt 或留着 sortRank，位置就会和虚拟不同。';
/**
 * These limit the lines printed for each series, not the days compared: the counts still cover
 * them all.
 */
const MOST_SHOWN = 12;
const SHOWN_WHEN_ALL_MATCH = 3;

/**
 * Apart from the first, these count series, not days: a series adds at most one to each, however
 * many of its days are affected.
 */
const newSummary = (rules: number) => ({
  规则: rules,
  sortCreatedAt为空: 0,
  其中派生createdAt已不同: 0,
  最早派生留着sortRank: 0,
  有单独拖过的天: 0,
  派生没继承sortCreatedAt: 0,
  全部和虚拟有效键相同: 0,
  没有源任务: 0,
});
type Summary = ReturnType<typeof newSummary>;

/** Gives the number of series. */
export function printRecurringSortReport(database: Database, userId: string): number {
  // Either creator is enough, so a series whose rule or master lacks one is still found through
  // the other.
  const rules = activeObjects(database, RecurringTask).items.filter(
    ({ createdBy, task }) => createdBy?._id === userId || task?.createdBy?._id === userId,
  );
  const summary = newSummary(rules.length);
  report.log(EXPLANATION);
  report.log(`当前用户周期规则 ${rules.length} 条`);
  for (const rule of rules) {
    const { _id, task: master } = rule;
    // A deleted master counts as none. Without it there is no virtual key to compare with, so the
    // series is only counted and named.
    if (master && !isDeleted(master.docStatus)) reportRule(rule, master, derivedOf(database, _id), summary);
    else {
      summary.没有源任务 += 1;
      report.log(`规则 ${_id} 没有源任务`);
    }
  }
  report.log('汇总', summary);
  return rules.length;
}

/**
 * Rows with the status of a series' source are left out, since only days are to be compared. The
 * order matters: `findNotes` treats the first as the earliest. A row without a time sorts as 0,
 * ahead of dates after 1970.
 */
const derivedOf = (database: Database, ruleId: string): Task[] =>
  activeObjects(database, Task)
    .filtered('recurringTaskId == $0', ruleId)
    .items.filter(({ status }) => status !== TaskStatus.RecurringSource)
    .toSorted((a, b) => (a.time?.getTime() || 0) - (b.time?.getTime() || 0));

function reportRule(rule: RecurringTask, master: Task, derived: readonly Task[], summary: Summary): void {
  // The sign is turned to match the rank of a stored day: a master sorted at 5000 gives -5000, and
  // a day agrees when its own rank is -5000 too.
  const virtualKey = -getSortCreatedAtFromTask(master);
  const notes = findNotes(master, derived, virtualKey, summary);
  report.log(`「${master.title || '无标题'}」 ${notes.join('；') || '现有派生和虚拟有效键相同'}`, {
    规则: rule._id,
    重复: rule.repeat,
    源任务: describe(master),
    虚拟有效键: virtualKey,
    派生条数: derived.length,
  });

  // Stricter than comparing keys. A day that stores a `sortRank` is listed even if the number
  // agrees, and so is one whose `sortCreatedAt` differs from the master's. Such a line can
  // therefore show "=". `?? null` makes undefined and null count as the same.
  const mismatched = derived.filter(
    (task) =>
      getSortRankFromTask(task) !== virtualKey ||
      task.sortRank != null ||
      (task.sortCreatedAt ?? null) !== (master.sortCreatedAt ?? null),
  );
  // When nothing differs, up to three matching days are printed as a sample.
  const shown =
    mismatched.length > 0 ? mismatched.slice(0, MOST_SHOWN) : derived.slice(0, SHOWN_WHEN_ALL_MATCH);
  for (const task of shown) {
    const key = getSortRankFromTask(task);
    const sign = key === virtualKey ? '=' : '≠';
    report.log(`  ${dayOf(task)} 有效键 ${key} ${sign} 虚拟`, { ...describe(task), status: task.status });
  }
  // With 20 mismatched days 12 are shown and 8 are left out. If all match, this is zero or
  // negative and nothing is printed.
  const leftOut = mismatched.length - shown.length;
  if (leftOut > 0) report.log(`  还有 ${leftOut} 条和虚拟不一致，已省略`);
}

/**
 * Does two things at once: returns the remarks for this series and adds to the shared `summary`.
 * The cases do not exclude each other, so one series can collect several remarks.
 */
function findNotes(master: Task, derived: readonly Task[], virtualKey: number, summary: Summary): string[] {
  const notes: string[] = [];
  const [first, ...later] = derived;
  const withoutKeys = derived.filter((task) => task.sortRank == null && task.sortCreatedAt == null);
  if (master.sortCreatedAt == null) {
    summary.sortCreatedAt为空 += 1;
    // Times are compared as numbers, because two Date objects are never equal by `!==`. Missing on
    // both sides counts as unchanged.
    const changed = withoutKeys.filter(
      ({ createdAt }) => createdAt?.getTime() !== master.createdAt?.getTime(),
    ).length;
    if (changed > 0) summary.其中派生createdAt已不同 += 1;
    notes.push(
      changed > 0
        ? `情况1 sortCreatedAt 为空，${changed} 条派生的 createdAt 已经和源任务不同`
        : '情况1 sortCreatedAt 为空，现有派生的 createdAt 仍和源任务相同',
    );
  }
  // Only the earliest day is checked against the virtual key. For later days, below, having a
  // `sortRank` at all counts as dragged.
  if (first?.sortRank != null && first.sortRank !== virtualKey) {
    summary.最早派生留着sortRank += 1;
    notes.push('情况2 最早的派生留着 sortRank，和虚拟有效键不同');
  }
  const dragged = later.filter(({ sortRank }) => sortRank != null).length;
  if (dragged > 0) {
    summary.有单独拖过的天 += 1;
    notes.push(`${dragged} 天被单独拖过`);
  }
  if (master.sortCreatedAt != null && withoutKeys.length > 0) {
    summary.派生没继承sortCreatedAt += 1;
    notes.push(`${withoutKeys.length} 条派生没继承 sortCreatedAt`);
  }
  // The empty case has to come first: `every` is true for an empty list, and a series without
  // stored days would count as matching.
  if (!first) notes.push('还没有派生实体，更后面的天都是虚拟');
  else if (derived.every((task) => getSortRankFromTask(task) === virtualKey))
    summary.全部和虚拟有效键相同 += 1;
  return notes;
}

const describe = ({ _id, sortRank, sortCreatedAt, createdAt, sortTime }: Task) => ({
  id: _id,
  sortRank,
  sortCreatedAt,
  createdAt: createdAt?.toISOString() ?? null,
  sortTime,
});

const dayOf = ({ dateOnly, time }: Task): string =>
  dateOnly || (time ? format(time, 'yyyy-MM-dd HH:mm') : '无日期');
