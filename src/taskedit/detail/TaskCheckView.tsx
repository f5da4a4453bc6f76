// The sub-tasks of a task as a list to tick off and to write on.
import { observer } from 'mobx-react-lite';
import { type ComponentProps, useState } from 'react';
import type { SubTask } from '#core/schema/SubTask.ts';
import { Shared } from '#core/shared/Shared.ts';
import { ONE_PRESS } from '#platform/screen/gestures/isSecondHalf.ts';
import { useSteadyOrder } from '#platform/screen/gestures/useSteady.ts';
import { useSubmitOnEnter } from '#platform/screen/window/useSubmitOnEnter.ts';
import {
  openTaskOrderSetting,
  TASK_CREATED_ORDER_OPTIONS,
  taskOrderStore,
} from '#tasks/order/taskOrderStore.ts';
import { sortSubTasks } from '#tasks/order/taskSort.ts';
import { getCheckListInfo, TaskStatus } from '#tasks/taskStatus.ts';
import { GrowingField } from '#ui/editor/GrowingField.tsx';
import { useTextDraft } from '#ui/editor/useTextDraft.ts';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { CellGroup } from './Cell.tsx';
import css from './TaskCheckView.module.css';

interface TaskCheckViewProps {
  checks: readonly SubTask[];
  /** Both get a text that is not blank. False keeps it in its field. */
  onCreateChecked: (title: string) => boolean;
  onChangeCheckedText: (check: SubTask, title: string) => boolean;
  /** Without it the sub-tasks can't be ticked off. */
  onChangeCheckedStatus?: (check: SubTask) => void;
  onPressDelete: (check: SubTask) => void;
}

export const TaskCheckView = observer(function TaskCheckView({
  checks,
  onCreateChecked,
  onChangeCheckedText,
  onChangeCheckedStatus,
  onPressDelete,
}: TaskCheckViewProps) {
  const { createdAsc } = taskOrderStore;
  const [finished, total] = getCheckListInfo(checks);
  const shown = useSteadyOrder(sortSubTasks(checks), ({ subId }) => subId);
  // Whoever leaves the app in the middle of a new one finds it stored, and still in its field.
  const [newTitle, setNewTitle] = useState<string | null>(null);
  const inField = newTitle === null ? undefined : checks.findLast(({ title }) => title === newTitle);
  return (
    <CellGroup>
      <header className={css.header}>
        <IconFont name="icon_task_check" size={18} color="var(--sub-title)" />
        <h2>{`子任务 ( ${finished} / ${total} )`}</h2>
        <button
          type="button"
          className={`small ${css.order}`}
          onClick={() => openTaskOrderSetting(Shared.navigationRef)}
        >
          {TASK_CREATED_ORDER_OPTIONS.find(({ value }) => value === createdAsc)!.label}
          <IconFont name="icon_right" size={14} />
        </button>
      </header>
      <ul>
        {shown
          .filter(({ subId }) => subId !== inField?.subId)
          .map((check) => (
            <TaskCheckCell
              key={check.subId}
              check={check}
              onUpdateText={(title) => onChangeCheckedText(check, title)}
              onChangeStatus={onChangeCheckedStatus && (() => onChangeCheckedStatus(check))}
              onPressDelete={() => onPressDelete(check)}
            />
          ))}
        <li className={css.row}>
          <IconFont name="icon_add" size={14} color="var(--placeholder)" />
          <SingleTextInput
            stored={inField?.title ?? ''}
            save={(title) => {
              const isSaved = inField ? onChangeCheckedText(inField, title) : onCreateChecked(title);
              if (isSaved) setNewTitle(title);
              return isSaved;
            }}
            onLeave={() => setNewTitle(null)}
            placeholder="添加子任务"
          />
        </li>
      </ul>
    </CellGroup>
  );
});

interface TaskCheckCellProps {
  check: SubTask;
  onUpdateText: (title: string) => boolean;
  onChangeStatus?: () => void;
  onPressDelete: () => void;
}

const TaskCheckCell = observer(function TaskCheckCell({
  check,
  onUpdateText,
  onChangeStatus,
  onPressDelete,
}: TaskCheckCellProps) {
  const { title, status } = check;
  return (
    <li className={css.row} data-finished={onChangeStatus && status === TaskStatus.Finished}>
      {onChangeStatus ? (
        <CheckStatusView title={title} status={status} onPress={onChangeStatus} />
      ) : (
        <span className={css.dot} />
      )}
      <SingleTextInput stored={title} save={onUpdateText} aria-label="子任务" />
      <button
        type="button"
        className={`small ${css.remove}`}
        aria-label={`删除${title}`}
        onClick={onPressDelete}
      >
        <IconFont name="icon_error" size={12} />
      </button>
    </li>
  );
});

interface CheckStatusViewProps {
  title: string;
  status: number;
  onPress: () => void;
}

const CheckStatusView = ({ title, status, onPress }: CheckStatusViewProps) => (
  <button
    type="button"
    role="checkbox"
    className={`small ${css.mark}`}
    data-status={status}
    aria-checked={status === TaskStatus.Finished}
    aria-label={title}
    {...ONE_PRESS}
    onClick={onPress}
  >
    {status === TaskStatus.Finished && <IconFont name="icon_select" size={9} />}
    {status === TaskStatus.Abandoned && <IconFont name="icon_error" size={9} />}
  </button>
);

interface SingleTextInputProps extends Omit<ComponentProps<'textarea'>, 'onChange'> {
  stored: string;
  save: (text: string) => boolean;
  /** Not when only the window has lost the focus. */
  onLeave?: () => void;
}

/** A line that breaks where it must. Left blank, it goes back to what was stored. */
function SingleTextInput({ stored, save, onLeave, ...field }: SingleTextInputProps) {
  const { text, change, leave } = useTextDraft({
    stored,
    save: (typed) => typed.trim() === '' || save(typed),
  });
  const submitOnEnter = useSubmitOnEnter(() => (document.activeElement as HTMLElement).blur());
  return (
    <GrowingField
      {...submitOnEnter}
      enterKeyHint="done"
      autoCorrect="off"
      {...field}
      className={css.input}
      value={text}
      onChange={(event) => change(event.target.value)}
      onBlur={({ target }) => {
        leave();
        if (document.activeElement !== target) onLeave?.();
      }}
    />
  );
}
