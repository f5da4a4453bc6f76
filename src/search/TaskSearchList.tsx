// Tasks that were found, and in a second list the series.
import { TaskType } from '#core/dates/getDateStr.ts';
import type { Task } from '#core/schema/Task.ts';
import { openTaskDetail } from '#services/openDetail.ts';
import { TaskCell } from '#tasklist/cell/TaskCell.tsx';
import { TASK_ACTIONS } from '#tasklist/cell/TaskSwipeRow.tsx';
import { RecurringTaskList } from '#tasklist/rules/RecurringTaskList.tsx';
import { RLTab, RLTabs } from '#ui/tabs/RLTabs.tsx';
import { SegmentTabBar } from '#ui/tabs/SegmentTabBar.tsx';
import { NoResults, ResultList } from './resultParts.tsx';
import type { SearchListProps } from './SearchResultPane.tsx';
import css from './TaskSearchList.module.css';
import { formatSearchCount } from './useSearchMatches.ts';

/**
 * Shows the found tasks alone when no series was found, and otherwise puts both under two tabs
 * with their counts. The same ownTasks element serves both layouts but sits at different places in
 * the tree, so when the first series arrives React builds the task list anew. With series but no
 * tasks, the tabs still appear and the first one says that nothing was found.
 */
export function TaskSearchList({ matches: { tasks, rules }, keywords }: SearchListProps) {
  const ownTasks = <NormalTaskList tasks={tasks.items} keywords={keywords} />;
  if (rules.length === 0) return ownTasks;
  return (
    <div className={css.segments}>
      <RLTabs renderTabBar={SegmentTabBar}>
        <RLTab
          key="normal"
          title="常规任务"
          renderTab={({ title }) => <TaskSegmentLabel title={title} count={tasks.length} />}
        >
          {ownTasks}
        </RLTab>
        <RLTab
          key="recurring"
          title="周期任务"
          renderTab={({ title }) => <TaskSegmentLabel title={title} count={rules.length} />}
        >
          <RecurringTaskList recurringTasks={rules.items} />
        </RLTab>
      </RLTabs>
    </div>
  );
}

/**
 * The raw count decides data-empty; only the visible text goes through formatSearchCount.
 */
const TaskSegmentLabel = ({ title, count }: { title: string; count: number }) => (
  <span className={css.label}>
    {title}
    <b data-empty={count === 0}>{formatSearchCount(count)}</b>
  </span>
);

/**
 * Defined outside the components, so every row and render gets the same function.
 */
const openTask = ({ _id }: Task) => openTaskDetail(_id);

/**
 * The keyword goes to the cell as a single entry, not split at spaces. rowHeight should stay near
 * a usual row's height, so check it when changing the 12-pixel paddings.
 */
const NormalTaskList = ({ tasks, keywords }: { tasks: readonly Task[]; keywords: string }) =>
  tasks.length === 0 ? (
    <NoResults />
  ) : (
    <ResultList items={tasks} rowHeight={54}>
      {(task) => (
        <TaskCell
          task={task}
          type={TaskType.today}
          highlightWords={[keywords]}
          swipeData={TASK_ACTIONS}
          style={{ margin: 0 }}
          contentStyle={{ paddingTop: 12, paddingBottom: 12 }}
          onPress={openTask}
        />
      )}
    </ResultList>
  );
