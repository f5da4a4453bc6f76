// The second line of a task row.
import { memo } from 'react';
import { HighlightedText } from './HighlightedText.tsx';
import css from './TaskText.module.css';

interface TaskDetailProps {
  detail: string;
  highlightWords?: readonly string[];
}

export const TaskDetail = memo(function TaskDetail({ detail, highlightWords = [] }: TaskDetailProps) {
  // Without words the text skips HighlightedText and its measuring. With words, a first match too
  // far down for the three lines is shown by an excerpt that leads up to it.
  return highlightWords.length > 0 ? (
    <div className={css.found}>
      <HighlightedText text={detail} highlightWords={highlightWords} numberOfLines={3} smartTruncate />
    </div>
  ) : (
    <div className={css.detail}>{detail}</div>
  );
});
