// Jumps to another year or month of a calendar that it lies over.
import { useLayoutEffect, useRef, useState } from 'react';
import { useLayer } from '#platform/screen/layers/layers.ts';
import css from './SelectYearMonth.module.css';

interface SelectYearMonthProps {
  year: number;
  /** 1 to 12. */
  month: number;
  onPressYear: (year: number) => void;
  /** 0 to 11. */
  onPressMonth: (month: number) => void;
  onPressCancel: () => void;
}

export function SelectYearMonth({ onPressCancel, ...choice }: SelectYearMonthProps) {
  useLayer(true, onPressCancel);
  return (
    <div className={css.room}>
      <button type="button" className={css.ground} tabIndex={-1} aria-label="关闭" onClick={onPressCancel} />
      <div className={css.panel}>
        <SelectYear {...choice} />
        <SelectMonth {...choice} />
      </div>
    </div>
  );
}

const YEARS_AROUND = 100;

function SelectYear({ year, onPressYear }: Pick<SelectYearMonthProps, 'year' | 'onPressYear'>) {
  // They stay while the list is open: the one under the finger must not move away.
  const [years] = useState(() => {
    const first = Math.max(0, year - YEARS_AROUND);
    return Array.from({ length: year + YEARS_AROUND + 1 - first }, (_, index) => first + index);
  });
  return <Choices label="年" values={years} chosen={year} rowsAbove={4} onPress={onPressYear} />;
}

const MONTHS = Array.from({ length: 12 }, (_, index) => index + 1);

const SelectMonth = ({ month, onPressMonth }: Pick<SelectYearMonthProps, 'month' | 'onPressMonth'>) => (
  <Choices
    label="月"
    values={MONTHS}
    chosen={month}
    rowsAbove={3}
    onPress={(value) => onPressMonth(value - 1)}
  />
);

interface ChoicesProps {
  /** Stands after each number. */
  label: string;
  values: readonly number[];
  chosen: number;
  /** Between the upper edge and the chosen one, when the list opens. */
  rowsAbove: number;
  onPress: (value: number) => void;
}

/** Layout pixels. */
const ROW_HEIGHT = 34;

function Choices({ label, values, chosen, rowsAbove, onPress }: ChoicesProps) {
  const list = useRef<HTMLUListElement>(null);
  const firstRow = useRef(values.indexOf(chosen) - rowsAbove);
  useLayoutEffect(() => {
    list.current!.scrollTop = firstRow.current * ROW_HEIGHT;
  }, []);
  return (
    <ul ref={list} className={`scroller ${css.list}`}>
      {values.map((value) => (
        <li key={value}>
          <button
            type="button"
            className={`flush ${css.choice}`}
            style={{ height: ROW_HEIGHT }}
            aria-pressed={value === chosen}
            onClick={() => onPress(value)}
          >
            {value}
            {label}
          </button>
        </li>
      ))}
    </ul>
  );
}
