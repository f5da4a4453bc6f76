// The round mark that tells a task's state: a ring in the colour of its level, filled by what is done.
import { observer } from 'mobx-react-lite';
import { getTaskStatusProgress, TaskStatus } from '#tasks/taskStatus.ts';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { useEisenhowerColorTaskStatus } from '#tasklist/levelVocabulary.ts';
import type { AnyTask } from './AnyTask.ts';
import { ProgressCircle } from './ProgressCircle.tsx';
import css from './StatusMark.module.css';

/**
 * Picks one of four drawings for a task's state. An abandoned task gets its disc first, whatever
 * its progress. With `lite`, progress 1 and 0 become plain styled spans; anything between, and
 * everything without `lite`, goes to ProgressCircle.
 */
export interface StatusMarkProps {
  task: AnyTask;
  iconSize?: number;
  strokeWidth?: number;
  showAnimation?: boolean;
  /** Draws what stands still, which costs less in long lists. */
  lite?: boolean;
}

export const StatusMark = observer(function StatusMark({
  task,
  iconSize = 18,
  strokeWidth = 2,
  showAnimation = false,
  lite = false,
}: StatusMarkProps) {
  // A level without a colour gets a grey ring.
  const levelColor = useEisenhowerColorTaskStatus(task.level) ?? 'var(--mid-gray)';
  const progress = getTaskStatusProgress(task);
  const size = { width: iconSize, height: iconSize };
  if (task.status === TaskStatus.Abandoned) {
    // The icon is rounded down to whole pixels: a mark of 18 holds one of 14 here, and of 12 in
    // the finished disc below.
    return (
      <span className={css.disc} style={{ ...size, background: 'var(--tips2)' }}>
        <IconFont name="icon_error" size={Math.floor(iconSize * 0.8)} />
      </span>
    );
  }
  if (lite && progress === 1) {
    return (
      <span className={css.disc} style={size}>
        <IconFont name="icon_select" size={Math.floor(iconSize * 0.7)} />
      </span>
    );
  }
  if (lite && progress === 0)
    return <span className={css.ring} style={{ ...size, border: `${strokeWidth}px solid ${levelColor}` }} />;
  // A half-done task comes here even with `lite`, as a span cannot show a part of the ring.
  return (
    <ProgressCircle
      progress={progress}
      size={iconSize}
      strokeWidth={strokeWidth}
      bgColor={levelColor}
      progressColor="var(--main)"
      showAnimation={showAnimation}
    />
  );
});
