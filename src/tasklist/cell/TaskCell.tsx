// The card of one task in a plain list.
import { observer } from 'mobx-react-lite';
import type { CSSProperties } from 'react';
import { TaskType } from '#core/dates/getDateStr.ts';
import { toTaskRef } from '#tasks/TaskRef.ts';
import { TaskService } from '#tasks/TaskService.ts';
import { isMaster, isOpen } from '#tasks/taskStatus.ts';
import { toastIfFailed } from '#tasks/TaskResult.ts';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { TaskDetail, TaskTitle } from '#tasklist/text/TaskTitle.tsx';
import type { AnyTask } from './AnyTask.ts';
import type { SwipeAction } from './SwipeActionRow.tsx';
import css from './TaskCell.module.css';
import { TaskMarks } from './TaskMarks.tsx';
import { TaskStatusView } from './TaskStatusView.tsx';
import { TaskSwipeRow } from './TaskSwipeRow.tsx';

interface TaskCellProps<Shown extends AnyTask> {
  task: Shown;
  /** Wording of the date. */
  type?: TaskType;
  onPress?: (task: Shown) => void;
  /** A box to tick takes the place of the status mark. */
  selectMode?: boolean;
  isSelected?: boolean;
  onPressSelect?: () => void;
  highlightWords?: readonly string[];
  /** See `TaskSwipeRow`. */
  swipeData?: readonly SwipeAction[];
  /** Laid over the look of the card. */
  style?: CSSProperties;
  /** The room that the content takes: an inset above and below, or a height. */
  contentStyle?: CSSProperties;
}

const NO_ACTIONS: readonly SwipeAction[] = [];

function TaskCellView<Shown extends AnyTask>({
  task,
  type = TaskType.normal,
  swipeData = NO_ACTIONS,
  highlightWords,
  ...props
}: TaskCellProps<Shown>) {
  const content = (
    <div className={css.content} data-dimmed={!isOpen(task) && !isMaster(task)} style={props.contentStyle}>
      <button
        type="button"
        className={`flush ${css.hit}`}
        data-testid="task-row"
        aria-label={task.title}
        onClick={() => props.onPress?.(task)}
      />
      {props.selectMode && (
        <SelectBox isSelected={props.isSelected} title={task.title} onPress={props.onPressSelect} />
      )}
      <div className={css.line}>
        {!props.selectMode && (
          <TaskStatusView
            task={task}
            onPress={() => toastIfFailed(TaskService.toggleStatus(toTaskRef(task)))}
          />
        )}
        <TaskTitle task={task} highlightWords={highlightWords} />
        <TaskMarks task={task} type={type} />
      </div>
      {task.detail && (
        <div className={css.detail}>
          <TaskDetail detail={task.detail} highlightWords={highlightWords} />
        </div>
      )}
    </div>
  );
  return (
    <article className={css.card} style={props.style}>
      {swipeData.length > 0 ? (
        <TaskSwipeRow task={task} actions={swipeData}>
          {content}
        </TaskSwipeRow>
      ) : (
        content
      )}
    </article>
  );
}

/** Renders again when one of its props is another, or a live task has changed. */
export const TaskCell = observer(TaskCellView) as typeof TaskCellView;

interface SelectBoxProps {
  isSelected?: boolean;
  title: string;
  onPress?: () => void;
}

const SelectBox = ({ isSelected = false, title, onPress }: SelectBoxProps) => (
  <button
    type="button"
    role="checkbox"
    className={`small ${css.box}`}
    aria-checked={isSelected}
    aria-label={title}
    onClick={onPress}
  >
    {isSelected && <IconFont name="icon_select" size={12} />}
  </button>
);
