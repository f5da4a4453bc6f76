// The overdue tasks that belong to no series, as cards.
import { Virtualizer } from 'virtua';
import { TaskListCell } from '#home/TaskListCell.tsx';
import type { Task } from '#core/schema/Task.ts';
import { openTaskDetail } from '#services/openDetail.ts';
import { MARGIN_V } from '#tasklist/drag/dragSizes.ts';
import { FadingBottom } from '#tasklist/sections/FadingBottom.tsx';
import { EmptyView } from '#ui/controls/EmptyView.tsx';

interface NormalExpiredTaskListProps {
  tasks: readonly Task[];
  /** Height of the bar that covers the list's lower edge. */
  bottomInset: number;
}

const open = ({ _id }: Task) => openTaskDetail(_id);

export const NormalExpiredTaskList = ({ tasks, bottomInset }: NormalExpiredTaskListProps) =>
  tasks.length === 0 ? (
    <EmptyView height={400} tips="暂无过期任务" />
  ) : (
    <FadingBottom bottomInset={bottomInset}>
      <div className="scroller" style={{ height: '100%', paddingBottom: bottomInset }}>
        <Virtualizer data={tasks}>
          {(task) => (
            <div key={task._id} style={{ paddingTop: MARGIN_V }}>
              <TaskListCell task={task} onPress={open} />
            </div>
          )}
        </Virtualizer>
      </div>
    </FadingBottom>
  );
