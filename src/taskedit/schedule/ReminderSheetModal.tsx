// The reminders to choose from: minutes before a clock time, or days before a whole day at a time of their own.
import { format } from 'date-fns/format';
import { useState } from 'react';
import type { ReminderConfig } from '#core/schema/Task.ts';
import {
  clockOf,
  getReminderDataSource,
  makeReminderTitle,
  ReminderType,
} from '#tasks/reminders/reminderRules.ts';
import { SelectCell } from '#ui/controls/SelectCell.tsx';
import { HeaderModal } from '#ui/overlays/HeaderModal.tsx';
import { TimeModal } from '#ui/pickers/TimeModal.tsx';

interface ReminderSheetModalProps {
  isWhole: boolean;
  /** What the choice starts with. */
  reminderConfig: ReminderConfig;
  /** `keepOpen`: only the time was chosen, and another day may follow. */
  onPressReminder: (reminder: ReminderConfig, options: { keepOpen: boolean }) => void;
}

export function ReminderSheetModal({ isWhole, reminderConfig, onPressReminder }: ReminderSheetModalProps) {
  const [selected, setSelected] = useState(reminderConfig);
  const [clock, setClock] = useState(() => clockOf(reminderConfig));
  const [isClockOpen, setIsClockOpen] = useState(false);

  const choose = (reminder: ReminderConfig, keepOpen: boolean) => {
    setSelected(reminder);
    onPressReminder(reminder, { keepOpen });
  };
  const pickClock = (picked: Date) => {
    const time = format(picked, 'HH:mm');
    const data = selected.type === ReminderType.DaysBefore ? (selected.data ?? 0) : 0;
    const reminder = { type: ReminderType.DaysBefore, data, time };
    setClock(time);
    setIsClockOpen(false);
    choose({ ...reminder, title: makeReminderTitle(reminder) }, true);
  };

  return (
    <>
      <HeaderModal
        title="提醒"
        right={isWhole ? '指定时间' : undefined}
        onPressRight={() => setIsClockOpen(true)}
      />
      {getReminderDataSource(isWhole, clock).map((option) => (
        <SelectCell
          key={option.title}
          title={option.title}
          isSelected={isSameReminder(option, selected)}
          onPress={() => choose(option, false)}
        />
      ))}
      <TimeModal
        isVisible={isClockOpen}
        date={dateWithClock(clock)}
        onSelectTime={pickClock}
        onBackdropPress={() => setIsClockOpen(false)}
      />
    </>
  );
}

/** No reminder is an empty config as well as one of its own type. */
const isSameReminder = (a: ReminderConfig, b: ReminderConfig) =>
  (a.type ?? ReminderType.None) === (b.type ?? ReminderType.None) && (a.data ?? 0) === (b.data ?? 0);

function dateWithClock(clock: string): Date {
  const [hours = 0, minutes = 0] = clock.split(':').map(Number);
  return new Date(2000, 0, 1, hours, minutes);
}
