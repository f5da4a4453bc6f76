// A dialog that asks for a clock time, on two wheels, or for a day, on a month. "Back" and a touch beside it cancel.
import { type ReactNode, useCallback, useState } from 'react';
import { combineDate, endOfDay, startOfDay } from '#core/dates/day.ts';
import { CalendarMotion } from '#ui/calendar/CalendarMotion.ts';
import { MonthPicker } from '#ui/calendar/MonthPicker.tsx';
import { ZRNModal } from '#ui/controls/ZRNModal.tsx';
import css from './TimeModal.module.css';
import { WheelList, Wheels } from './WheelList.tsx';
import { WheelMotion } from './WheelMotion.ts';

interface TimeModalProps extends PickerProps {
  isVisible: boolean;
  mode?: 'time' | 'date';
  /** What a screen reader calls the dialog. */
  label?: string;
}

interface PickerProps {
  /** What the dialog starts with each time that it opens. A clock time changes its clock alone, a day its day alone. */
  date: Date;
  /** The first and the last day that can be chosen. */
  minimumDate?: Date;
  maximumDate?: Date;
  onSelectTime: (date: Date) => void;
  onBackdropPress: () => void;
}

/**
 * Nothing here lowers `isVisible`: both buttons only call back, so the caller has to close the
 * dialog after a choice as well as after a cancel.
 */
export function TimeModal({ isVisible, mode = 'time', label, ...picker }: TimeModalProps) {
  const Picker = mode === 'time' ? ClockPicker : DayPicker;
  return (
    <ZRNModal
      isVisible={isVisible}
      label={label ?? (mode === 'time' ? '时间' : '日期')}
      className={`scroller ${css.dialog}`}
      style={{ width: `min(100% - ${mode === 'time' ? 80 : 32}px, 360px)` }}
      backdropColor="var(--scrim)"
      backdropOpacity={1}
      animationIn="fadeIn"
      animationOut="fadeOut"
      onBackdropPress={picker.onBackdropPress}
    >
      <Picker {...picker} />
    </ZRNModal>
  );
}

const HOURS = Array.from({ length: 24 }, (_, hour) => String(hour).padStart(2, '0'));
const MINUTES = Array.from({ length: 60 }, (_, minute) => String(minute).padStart(2, '0'));
const renderRow = ({ item }: { item: string }) => item;

function ClockPicker({ date, onSelectTime, onBackdropPress }: PickerProps) {
  // A row's index is its hour or minute, so the clock's numbers serve as positions. Each motion is
  // made once per mount: a `date` that changes while the picker stays mounted doesn't turn the
  // wheels.
  const [hours] = useState(() => new WheelMotion(date.getHours()));
  const [minutes] = useState(() => new WheelMotion(date.getMinutes()));
  // Reads the targets, not the positions, so a press while a wheel still runs takes the row that
  // it is heading for. Seconds and milliseconds become 0: 14:30:45 with the wheels at 9 and 5
  // gives 09:05:00 on the same day.
  const choose = () =>
    onSelectTime(new Date(date.getFullYear(), date.getMonth(), date.getDate(), hours.target, minutes.target));
  return (
    <Answers onSure={choose} onCancel={onBackdropPress}>
      <Wheels style={{ fontSize: 20 }}>
        <WheelList label="时" datas={HOURS} renderItem={renderRow} motion={hours} />
        <b className={css.colon}>:</b>
        <WheelList label="分" datas={MINUTES} renderItem={renderRow} motion={minutes} />
      </Wheels>
    </Answers>
  );
}

function DayPicker({ date, minimumDate, maximumDate, onSelectTime, onBackdropPress }: PickerProps) {
  // Keeps its identity as long as both limits are the same Date objects; limits built anew on each
  // render make a new function each time.
  const isDisabled = useCallback(
    (day: Date) => isBefore(day, minimumDate) || isAfter(day, maximumDate),
    [minimumDate, maximumDate],
  );
  // The start is pulled within the limits, since it can be confirmed without a press on any day.
  // With a minimum of 10 May, 3 May 14:30 becomes 10 May 14:30.
  const [chosen, setChosen] = useState(() => {
    if (isBefore(date, minimumDate)) return combineDate(minimumDate!, date);
    return isAfter(date, maximumDate) ? combineDate(maximumDate!, date) : date;
  });
  // Built from the clamped day, not from `date`, so that the calendar starts out where the chosen
  // day is.
  const [months] = useState(() => new CalendarMotion(chosen));
  return (
    <Answers onSure={() => onSelectTime(chosen)} onCancel={onBackdropPress}>
      <MonthPicker motion={months} date={chosen} onPressDate={setChosen} isDisabled={isDisabled} />
    </Answers>
  );
}

/**
 * Limits count as whole days: with a minimum of 10 May 15:00, 10 May 08:00 is still allowed. A
 * missing limit excludes nothing, which also makes the `!` after these checks sound.
 */
const isBefore = (day: Date, minimum?: Date) => minimum !== undefined && day < startOfDay(minimum);
const isAfter = (day: Date, maximum?: Date) => maximum !== undefined && day > endOfDay(maximum);

interface AnswersProps {
  onSure: () => void;
  onCancel: () => void;
  children: ReactNode;
}

const Answers = ({ onSure, onCancel, children }: AnswersProps) => (
  <>
    {children}
    <div className={css.answers}>
      <button type="button" onClick={onCancel}>
        取消
      </button>
      <button type="button" className={css.sure} onClick={onSure}>
        确定
      </button>
    </div>
  </>
);
