// Chooses a day and fills it with tasks.
import { format } from 'date-fns';
import { useState } from 'react';
import { formatDateToYMD, isSameDay, moveDays, startOfDay } from '#core/dates/day.ts';
import { ZButton } from '#ui/controls/ZButton.tsx';
import { TASK_COUNT } from './createManyTasks.ts';
import { confirmCreateTasks } from './dataActions.ts';
import css from './TaskBlock.module.css';

export function TaskBlock() {
  const [taskDay, setTaskDay] = useState(() => startOfDay(new Date()));
  return (
    <div className={css.block}>
      <TaskDayStepper taskDay={taskDay} onChange={setTaskDay} />
      <ZButton
        title={`在这一天创建 ${TASK_COUNT} 条任务`}
        style={{ width: '100%', margin: 0 }}
        onPress={() => confirmCreateTasks(taskDay)}
      />
      <small>全天、不重复，标题带日期和序号</small>
    </div>
  );
}

const isToday = (day: Date): boolean => isSameDay(day, new Date());

interface TaskDayStepperProps {
  taskDay: Date;
  onChange: (day: Date) => void;
}

const TaskDayStepper = ({ taskDay, onChange }: TaskDayStepperProps) => (
  <div className={css.stepper}>
    <button type="button" onClick={() => onChange(moveDays(taskDay, -1))}>
      前一天
    </button>
    <div>
      {formatDateToYMD(taskDay)} {format(taskDay, 'EEE')}
      {isToday(taskDay) ? (
        <small>今天</small>
      ) : (
        <button type="button" onClick={() => onChange(startOfDay(new Date()))}>
          回到今天
        </button>
      )}
    </div>
    <button type="button" onClick={() => onChange(moveDays(taskDay, 1))}>
      后一天
    </button>
  </div>
);
