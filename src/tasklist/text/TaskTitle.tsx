// The title in a task row: one line, or as many as it needs while it shows what a search has found.
import { observer } from 'mobx-react-lite';
import { GlobalConst } from '#core/shared/GlobalConst.ts';
import { TaskStatus } from '#tasks/taskStatus.ts';
import { HighlightedText } from './HighlightedText.tsx';
import css from './TaskText.module.css';

interface TaskTitleProps {
  task: { readonly title: string; readonly status?: number | null; readonly isVirtual?: boolean };
  highlightWords?: readonly string[];
}

export const TaskTitle = observer(function TaskTitle({ task, highlightWords = [] }: TaskTitleProps) {
  const isMarked = task.isVirtual === true && GlobalConst.showTestModal;
  return (
    <span
      className={css.title}
      data-testid="task-title"
      data-struck={task.status === TaskStatus.Finished}
      data-wraps={highlightWords.length > 0}
      style={isMarked ? { color: 'green' } : undefined}
    >
      {highlightWords.length > 0 ? (
        <HighlightedText text={task.title} highlightWords={highlightWords} />
      ) : (
        task.title
      )}
    </span>
  );
});
