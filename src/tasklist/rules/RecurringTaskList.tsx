// Repeating rules as a list of cards.
import { Virtualizer } from 'virtua';
import type { RecurringTask } from '#core/schema/RecurringTask.ts';
import css from './RecurringTaskList.module.css';
import { RecurringTaskItem } from './RecurringTaskItem.tsx';

/**
 * Draws one `RecurringTaskItem` for each rule, in the order in which the iterable yields them,
 * inside a virtualized scroller.
 */
interface RecurringTaskListProps {
  recurringTasks: Iterable<RecurringTask>;
  /** See `RecurringTaskItem`. */
  showUpcoming?: boolean;
  /** Kept free below the last card. */
  bottomInset?: number;
}

/**
 * An omitted `showUpcoming` is passed on as undefined, so the card's own default applies. Keys are
 * rule ids, which keep a card's state when the order changes.
 */
export const RecurringTaskList = ({
  recurringTasks,
  showUpcoming,
  bottomInset = 0,
}: RecurringTaskListProps) => (
  <div className={`scroller ${css.list}`} style={{ paddingBottom: bottomInset }}>
    <Virtualizer>
      {Array.from(recurringTasks, (rule) => (
        <RecurringTaskItem key={rule._id} recurringTask={rule} showUpcoming={showUpcoming} />
      ))}
    </Virtualizer>
  </div>
);
