// When a series begins and ends, how it repeats and when it rings. All of it is chosen in one sheet.
import { observer } from 'mobx-react-lite';
import { getDeadline } from '#core/dates/dateText.ts';
import { getDateStr } from '#core/dates/getDateStr.ts';
import { getRepeatInfo, RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { repeatStrFromRepeatInfo } from '#core/dates/repeat/repeatStrFromRepeatInfo.ts';
import { getRecurringEndDate } from '#core/dates/taskDay.ts';
import type { RecurringTask } from '#core/schema/RecurringTask.ts';
import { viewport } from '#platform/screen/window/viewport.ts';
import { useStores } from '#services/useStores.ts';
import { useTodayUpdateContext } from '#services/useTodayUpdateContext.ts';
import { Cell, CellGroup } from '#taskedit/detail/Cell.tsx';
import { reminderValue } from '#taskedit/detail/ScheduleFields.tsx';
import type { TaskFieldProps } from '#taskedit/detail/TaskFields.tsx';
import { editSchedule } from '#taskedit/schedule/editSchedule.ts';
import { toTaskRef } from '#tasks/TaskRef.ts';
import { toastIfFailed } from '#tasks/TaskResult.ts';
import { TaskService } from '#tasks/TaskService.ts';
import { showToastError } from '#ui/overlays/showToast.ts';

interface SeriesScheduleFieldsProps extends TaskFieldProps {
  rule: RecurringTask | null;
}

export const SeriesScheduleFields = observer(function SeriesScheduleFields({
  task: master,
  findTask,
  rule,
}: SeriesScheduleFieldsProps) {
  const { dateStore } = useStores();
  useTodayUpdateContext();
  const pick = (autoShowDeadLine = false) => {
    viewport.dismissKeyboard();
    editSchedule(dateStore, {
      findTask,
      autoShowDeadLine,
      write(schedule) {
        if (schedule.repeatInfo.repeat === RepeatType.None) {
          showToastError({ text1: '源任务不能改为不重复，请自行删除整个周期' });
          return;
        }
        toastIfFailed(TaskService.setSchedule(toTaskRef(findTask()), schedule));
      },
    });
  };
  return (
    <CellGroup>
      <Cell image="icon_bell" title="提醒" {...reminderValue(master)} onPress={() => pick()} />
      <Cell
        image="icon_repeat"
        title="重复"
        value={repeatStrFromRepeatInfo(getRepeatInfo(rule))}
        onPress={() => pick()}
      />
      <Cell
        image="icon_time"
        title="开始时间"
        value={getDateStr(master)?.dateStr ?? '无日期'}
        onPress={() => pick()}
      />
      {rule && (
        <Cell
          image="icon_time"
          title="结束时间"
          value={getDeadline(getRecurringEndDate(rule))}
          onPress={() => pick(true)}
        />
      )}
    </CellGroup>
  );
});
