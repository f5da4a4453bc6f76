// Surrounds the row of the task that shows in the panel beside the list.
import { observer } from 'mobx-react-lite';
import { detailPanelStore } from '#shell/services/openDetail.ts';
import css from './TaskRow.module.css';

export const OpenTaskRing = observer(function OpenTaskRing({ taskId }: { taskId: string }) {
  const { target } = detailPanelStore;
  return target?.route === 'TaskDetail' && target.taskid === taskId && <div className={css.ring} />;
});
