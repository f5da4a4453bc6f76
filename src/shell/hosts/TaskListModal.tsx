// One day's tasks in a sheet.
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { DayTaskList } from '#home/days/DayTaskList.tsx';
import { useWindowSize } from '#platform/screen/window/viewport.ts';
import { useStores } from '#shell/services/useStores.ts';
import { CommonTrueSheet } from '#ui/overlays/CommonTrueSheet.tsx';
import css from './TaskListModal.module.css';

/** Of the window. */
const LARGEST_PART = 0.8;

export const TaskListModal = observer(function TaskListModal() {
  const { taskListStore } = useStores();
  const { height } = useWindowSize();
  const [date, setDate] = useState<string | null>(null);
  return (
    <CommonTrueSheet
      mRef={(handle) => {
        taskListStore.ref = handle && {
          show: (day) => void handle.present(() => setDate(day)),
          hide: () => void handle.dismiss(),
        };
      }}
      label={taskListStore.title}
      header={<h2 className={css.title}>{taskListStore.title}</h2>}
      maxContentHeight={height * LARGEST_PART}
      // Nothing follows a day that nobody sees.
      onDismiss={() => setDate(null)}
    >
      {date && (
        <DayTaskList
          date={date}
          onBeforeNavigate={() => taskListStore.hide()}
          onPressTask={(task) => {
            taskListStore.hide();
            taskListStore.onPressTask?.(task);
          }}
        />
      )}
    </CommonTrueSheet>
  );
});
