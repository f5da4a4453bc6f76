// When a single task happens, rings and repeats.
import { observer } from 'mobx-react-lite';
import { MARGIN_16 } from '#core/constants.ts';
import { getDateStr } from '#core/dates/getDateStr.ts';
import { repeatStrFromRepeatInfo } from '#core/dates/repeat/repeatStrFromRepeatInfo.ts';
import { getInsetBottom } from '#core/screen/safeAreaStore.ts';
import type { Task } from '#core/schema/Task.ts';
import { viewport } from '#platform/screen/window/viewport.ts';
import { DateModalType } from '#services/dialogs/taskSheetStores.ts';
import { useStores } from '#services/useStores.ts';
import { useTodayUpdateContext } from '#services/useTodayUpdateContext.ts';
import { editSchedule } from '#taskedit/schedule/editSchedule.ts';
import { ReminderSheetModal } from '#taskedit/schedule/ReminderSheetModal.tsx';
import { toTaskRef } from '#tasks/TaskRef.ts';
import { toastIfFailed } from '#tasks/TaskResult.ts';
import { TaskService } from '#tasks/TaskService.ts';
import { Cell } from './Cell.tsx';
import type { TaskFieldProps } from './TaskFields.tsx';

/** The day and clock time of this task alone, also when it is one of a series. */
export const TimeField = observer(function TimeField({ task, findTask }: TaskFieldProps) {
  const { dateStore } = useStores();
  // "今天" becomes a date when the day ends.
  useTodayUpdateContext();
  const label = getDateStr(task);
  const pick = () => {
    viewport.dismissKeyboard();
    editSchedule(dateStore, {
      findTask,
      rows: [DateModalType.date, DateModalType.time],
      write({ time, isWhole }) {
        if (time) toastIfFailed(TaskService.setTime(toTaskRef(findTask()), { time, isWhole }));
      },
      onPressCleanTime: () => clearSchedule(findTask()),
    });
  };
  return (
    <Cell
      image="icon_time"
      title="时间"
      value={label?.dateStr ?? '无日期'}
      isUnset={label === null}
      onPress={pick}
    />
  );
});

export const RepeatField = observer(function RepeatField({ task, findTask }: TaskFieldProps) {
  const { dateStore } = useStores();
  const pick = () => {
    viewport.dismissKeyboard();
    editSchedule(dateStore, {
      findTask,
      write(schedule) {
        toastIfFailed(TaskService.setSchedule(toTaskRef(findTask()), schedule));
      },
      onPressCleanTime: () => clearSchedule(findTask()),
    });
  };
  return (
    <Cell
      image="icon_repeat"
      title="重复"
      value={repeatStrFromRepeatInfo({ repeat: task.repeat })}
      isUnset={task.repeat === 0}
      onPress={pick}
    />
  );
});

const clearSchedule = (task: Task) => toastIfFailed(TaskService.clearSchedule(toTaskRef(task)));

/** The value of a reminder's row. */
export const reminderValue = ({ reminderConfig: { type, title } }: Task) => ({
  value: (type && title) || '不提醒',
  isUnset: !type,
});

export const ReminderField = observer(function ReminderField({ task, findTask }: TaskFieldProps) {
  const { bottomModalStore } = useStores();
  const pick = () => {
    viewport.dismissKeyboard();
    bottomModalStore.show({
      contentHeight: ['auto'],
      modalProps: { label: '提醒' },
      renderContent: () => (
        <div style={{ paddingBottom: getInsetBottom() + MARGIN_16 }}>
          <ReminderSheetModal
            isWhole={task.isWhole ?? true}
            reminderConfig={task.reminderConfig}
            onPressReminder={(reminder, { keepOpen }) => {
              if (!keepOpen) void bottomModalStore.hide();
              toastIfFailed(TaskService.setReminder(toTaskRef(findTask()), reminder));
            }}
          />
        </div>
      ),
    });
  };
  return <Cell image="icon_bell" title="提醒" {...reminderValue(task)} onPress={pick} />;
});
