// The head of a task's own page: its status mark, and its title, which a press opens for editing.
import { observer } from 'mobx-react-lite';
import type { CSSProperties } from 'react';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { useStores } from '#services/useStores.ts';
import { isMaster, TaskStatus } from '#tasks/taskStatus.ts';
import type { AnyTask } from './AnyTask.ts';
import { TaskStatusView } from './TaskStatusView.tsx';
import css from './TaskTitleInput.module.css';
import { UPDATE_TITLE_HEIGHT, UpdateTitleModal } from '#ui/overlays/UpdateTitleModal.tsx';

interface TaskTitleInputProps {
  task: AnyTask;
  /** The text shown. */
  title: string;
  onChangeStatus: () => void;
  /** Gets the text as it was typed, be it empty; nothing when it was left as it was. */
  onEditText: (text: string) => void;
  style?: CSSProperties;
}

const LONGEST_TITLE = 1000;

export const TaskTitleInput = observer(function TaskTitleInput({
  task,
  title,
  onChangeStatus,
  onEditText,
  style,
}: TaskTitleInputProps) {
  const { bottomModalStore } = useStores();
  const insetBottom = useSafeAreaStore(({ bottom }) => bottom);
  const edit = () =>
    bottomModalStore.show({
      contentHeight: [UPDATE_TITLE_HEIGHT + insetBottom],
      modalProps: { label: '修改任务标题' },
      renderContent: () => (
        <UpdateTitleModal
          title={task.title}
          navTitle="修改任务标题"
          maxLength={LONGEST_TITLE}
          onEditText={(text) => {
            void bottomModalStore.hide();
            if (text !== task.title) onEditText(text);
          }}
        />
      ),
    });
  return (
    <div className={css.row} style={style}>
      {!isMaster(task) && <TaskStatusView task={task} showAnimation onPress={onChangeStatus} />}
      <button
        type="button"
        className={`small ${css.title}`}
        data-struck={task.status === TaskStatus.Finished}
        onClick={edit}
      >
        {title}
      </button>
    </div>
  );
});
