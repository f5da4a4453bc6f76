// One day's tasks in a sheet.
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { useWindowSize } from '#platform/screen/window/viewport.ts';
import { NotYetBuilt } from '#shell/navigation/UnbuiltPage.tsx';
import { useStores } from '#shell/services/useStores.ts';
import { CommonTrueSheet } from '#ui/overlays/CommonTrueSheet.tsx';
import css from './TaskListModal.module.css';

/** Of the window. */
const LARGEST_PART = 0.8;

export const TaskListModal = observer(function TaskListModal() {
  const { taskListStore } = useStores();
  const { height } = useWindowSize();
  const [date, setDate] = useState('');
  return (
    <CommonTrueSheet
      mRef={(handle) => {
        taskListStore.ref = handle && {
          show: (day) => void handle.present(() => setDate(day)),
          hide: () => void handle.dismiss(),
        };
      }}
      label={taskListStore.title}
      maxContentHeight={height * LARGEST_PART}
    >
      <h2 className={css.title}>{taskListStore.title}</h2>
      <NotYetBuilt>{date}的任务列表正在开发中</NotYetBuilt>
    </CommonTrueSheet>
  );
});
