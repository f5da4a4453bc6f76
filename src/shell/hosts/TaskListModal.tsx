// One day's tasks in a sheet.
import { observer } from 'mobx-react-lite';
import { DayTaskList } from '#home/days/DayTaskList.tsx';
import { useWindowSize } from '#platform/screen/window/viewport.ts';
import { useStores } from '#services/useStores.ts';
import { CommonTrueSheet } from '#ui/overlays/CommonTrueSheet.tsx';
import css from './TaskListModal.module.css';

/** Of the window. */
const LARGEST_PART = 0.8;

/**
 * The sheet is mounted even without a request, so that the store has its ref; title and list are
 * then left out. The height limit follows the window: 1000 pixels allow 800 for the content.
 */
export const TaskListModal = observer(function TaskListModal() {
  const { taskListStore } = useStores();
  const { request } = taskListStore;
  const { height } = useWindowSize();
  return (
    <CommonTrueSheet
      ref={taskListStore.attach}
      label={request?.title}
      header={<h2 className={css.title}>{request?.title}</h2>}
      maxContentHeight={height * LARGEST_PART}
    >
      {request && (
        <DayTaskList
          date={request.date}
          onBeforeNavigate={() => void taskListStore.hide()}
          onPressTask={(task) => {
            // Starts hiding the sheet and doesn't wait for it before the task is handed on. The
            // request was read at render, so its handler can still be called even if hiding clears
            // the one in the store.
            void taskListStore.hide();
            request.onPressTask(task);
          }}
        />
      )}
    </CommonTrueSheet>
  );
});
