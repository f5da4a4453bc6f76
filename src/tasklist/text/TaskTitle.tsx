// The two texts of a task row.
import { observer } from 'mobx-react-lite';
import { memo } from 'react';
import { GlobalConst } from '#core/shared/GlobalConst.ts';
import { TaskStatus } from '#tasks/taskStatus.ts';
import { HighlightedText } from './HighlightedText.tsx';
import css from './TaskText.module.css';

interface TaskTitleProps {
  task: { readonly title: string; readonly status?: number | null; readonly isVirtual?: boolean };
  /**
   * With at least one word, data-lines is left off and HighlightedText gets no line limit, so the
   * title is neither measured nor cut.
   */
  highlightWords?: readonly string[];
  numberOfLines?: 1 | 2;
}

/** One line, unless told otherwise, or as many as it needs while it shows what a search has found. */
export const TaskTitle = observer(function TaskTitle({
  task,
  highlightWords = [],
  numberOfLines = 1,
}: TaskTitleProps) {
  // Green needs both the flag on the task and the global switch; a task without the flag keeps its
  // usual colour.
  const isMarked = task.isVirtual === true && GlobalConst.showTestModal;
  return (
    <span
      className={css.title}
      data-testid="task-title"
      data-struck={task.status === TaskStatus.Finished}
      data-lines={highlightWords.length > 0 ? undefined : numberOfLines}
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

interface TaskDetailProps {
  detail: string;
  highlightWords?: readonly string[];
}

/** The second line. */
export const TaskDetail = memo(function TaskDetail({ detail, highlightWords = [] }: TaskDetailProps) {
  // The dots before an excerpt take one of the three lines. It therefore holds the line where the
  // match ends and the one before it, or more if the match itself spans more lines.
  return highlightWords.length > 0 ? (
    <div className={css.found}>
      <HighlightedText text={detail} highlightWords={highlightWords} numberOfLines={3} smartTruncate />
    </div>
  ) : (
    <div className={css.detail}>{detail}</div>
  );
});
