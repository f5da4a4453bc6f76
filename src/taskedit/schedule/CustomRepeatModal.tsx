// A repeat rule of the user's own: every so many days, or weeks and months on chosen days of theirs.
import { useState } from 'react';
import { formatWeekDay } from '#core/dates/dateText.ts';
import { type RepeatInfo, RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { ZButton } from '#ui/controls/ZButton.tsx';
import { WheelList, Wheels } from '#ui/pickers/WheelList.tsx';
import { WheelMotion } from '#ui/pickers/WheelMotion.ts';
import css from './CustomRepeatModal.module.css';

interface CustomRepeatModalProps {
  /**
   * Read when the component mounts: a later rule doesn't move the wheels or the chosen days, so
   * the parent has to mount it anew for another one.
   */
  repeatInfo: RepeatInfo;
  /** Its days are chosen when the rule names none. */
  date: Date;
  onSureRepeat: (rule: RepeatInfo) => void;
}

/**
 * Row n of the wheel holds n + 1, from 1 in row 0 to 364 in row 363.
 */
const INTERVALS = Array.from({ length: 364 }, (_, index) => index + 1);
/**
 * Runs in step with `UNIT_NAMES`: one wheel index picks the name shown from that list and the
 * value of the rule from this one.
 */
const UNITS = ['DAY', 'WEEK', 'MONTH'];
const UNIT_NAMES = ['天', '周', '月'];
/** Sunday, 0 in a rule, stands last. */
const WEEK_DAYS = [1, 2, 3, 4, 5, 6, 0];
const MONTH_DAYS = Array.from({ length: 31 }, (_, index) => index + 1);

export function CustomRepeatModal({ repeatInfo, date, onSureRepeat }: CustomRepeatModalProps) {
  const { interval, customType, weekInfo, monthInfo } = repeatInfo;
  // Clamped to the rows that exist: no interval gives row 0, 2 gives row 1, and 400 gives row 363.
  // `confirm` compares with this row to see whether the wheel stands elsewhere.
  const [firstRow] = useState(() => Math.min(INTERVALS.length, Math.max(1, interval ?? 1)) - 1);
  const [intervals] = useState(() => new WheelMotion(firstRow));
  // A rule without a unit starts on weeks, row 1. A unit that isn't in the list has index -1 and
  // starts on days, row 0.
  const [units] = useState(() => new WheelMotion(Math.max(0, UNITS.indexOf(customType ?? 'WEEK'))));
  // A copy of the wheel's place as state, so that turning the wheel renders the matching day
  // buttons. `confirm` reads the wheel itself.
  const [unit, setUnit] = useState(units.target);
  // An empty list counts as no list. For Friday, 7 March 2025, the week then starts with [5] and
  // the month with [7].
  const [weekDays, setWeekDays] = useState(weekInfo?.length ? weekInfo : [date.getDay()]);
  const [monthDays, setMonthDays] = useState(monthInfo?.length ? monthInfo : [date.getDate()]);

  // Filtering the full lists puts the days in their order there, whatever order they were pressed
  // in, and drops duplicates: [0, 2] becomes [2, 0]. Both lists are handed over whatever the unit
  // is, so a rule by weeks carries month days too.
  const confirm = () =>
    onSureRepeat({
      repeat: RepeatType.Custom,
      // An interval that the wheel can't show stays as it is until the wheel is turned.
      interval: intervals.target === firstRow ? (interval ?? 1) : INTERVALS[intervals.target]!,
      customType: UNITS[units.target]!,
      weekInfo: WEEK_DAYS.filter((day) => weekDays.includes(day)),
      monthInfo: MONTH_DAYS.filter((day) => monthDays.includes(day)),
    });

  return (
    <>
      <div className={css.card}>
        <Wheels>
          <span className={css.every}>每</span>
          <WheelList label="间隔" datas={INTERVALS} renderItem={({ item }) => item} motion={intervals} />
          <WheelList
            label="单位"
            datas={UNIT_NAMES}
            renderItem={({ item }) => item}
            motion={units}
            onChangeIndex={setUnit}
          />
        </Wheels>
      </div>
      {UNITS[unit] === 'WEEK' && (
        <Days
          title="一周中重复的星期"
          className={css.week}
          days={WEEK_DAYS}
          nameOf={formatWeekDay}
          chosen={weekDays}
          onChange={setWeekDays}
        />
      )}
      {UNITS[unit] === 'MONTH' && (
        <Days
          title="一个月中重复的日期"
          className={css.month}
          days={MONTH_DAYS}
          nameOf={String}
          chosen={monthDays}
          onChange={setMonthDays}
        />
      )}
      <ZButton title="确定" style={{ marginTop: 16 }} onPress={confirm} />
    </>
  );
}

interface DaysProps {
  title: string;
  className: string | undefined;
  days: readonly number[];
  nameOf: (day: number) => string;
  chosen: readonly number[];
  onChange: (chosen: readonly number[]) => void;
}

/**
 * Holds no state: the chosen days live in the parent, so they outlast a turn of the unit wheel
 * that takes these buttons away.
 */
function Days({ title, className, days, nameOf, chosen, onChange }: DaysProps) {
  const toggle = (day: number) => {
    // From [5], pressing 1 gives [5, 1] and pressing 5 then gives [1]. Pressing 1 again changes
    // nothing, as it is the last one.
    if (!chosen.includes(day)) onChange([...chosen, day]);
    // A rule without any day would never come.
    else if (chosen.length > 1) onChange(chosen.filter((other) => other !== day));
  };
  return (
    <section>
      <h3 className={css.heading}>{title}</h3>
      <div className={`${css.card} ${className}`}>
        {days.map((day) => (
          <button key={day} type="button" aria-pressed={chosen.includes(day)} onClick={() => toggle(day)}>
            {nameOf(day)}
          </button>
        ))}
      </div>
    </section>
  );
}
