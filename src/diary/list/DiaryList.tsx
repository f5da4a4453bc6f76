// The entries of the diary month by month. A month's name stays at the top while its entries scroll.
import { createContext, useContext, useRef, useState, type ReactNode } from 'react';
import { Virtualizer, type CustomItemComponentProps, type VirtualizerHandle } from 'virtua';
import { useElementSize } from '#platform/screen/window/measureInWindow.ts';
import css from './DiaryList.module.css';
import { type DiaryRow, type EntryRow, isMonthRow, type MonthRow } from './diarySections.ts';

interface DiaryListProps {
  rows: readonly DiaryRow[];
  renderEntry: (entry: EntryRow) => ReactNode;
  /** Scrolls away with the first rows. */
  header: ReactNode;
  /** Layout pixels that the bars at the lower edge cover. */
  bottomInset: number;
}

const ROOM_BELOW = 30;

/** The row that stays at the top; -1: none has reached it. */
const StuckRow = createContext(-1);

/**
 * Draws the header and the rows in one scroller and works out on each scroll which month row
 * sticks. The index goes to the items through `StuckRow`, since virtua creates them and the list
 * can't hand them props of its own.
 */
export function DiaryList({ rows, renderEntry, header, bottomInset }: DiaryListProps) {
  const list = useRef<VirtualizerHandle>(null);
  const top = useRef<HTMLDivElement>(null);
  const headerHeight = useElementSize(top)?.height ?? 0;
  const [stuck, setStuck] = useState(-1);
  // Nothing sticks until the header has scrolled away. After that it is the last month row at or
  // above the first visible row: with months at 0 and 3, a first row of 2 gives 0, and a first row
  // of 3 gives 3. The stuck row is also in `keepMounted`, or virtua would drop it once its own
  // place is far out of view.
  const follow = (offset: number) => {
    const first = list.current!.findItemIndex(offset);
    setStuck(
      offset > headerHeight ? rows.findLastIndex((row, index) => index <= first && isMonthRow(row)) : -1,
    );
  };
  return (
    <div className={`scroller ${css.list}`} style={{ paddingBottom: ROOM_BELOW + bottomInset }}>
      <div ref={top} className={css.header}>
        {header}
      </div>
      <StuckRow value={stuck}>
        <Virtualizer
          ref={list}
          data={rows}
          startMargin={headerHeight}
          item={Item}
          keepMounted={stuck < 0 ? [] : [stuck]}
          onScroll={follow}
        >
          {(row) =>
            isMonthRow(row) ? (
              <MonthSectionHeader key={row.month} {...row} />
            ) : (
              <div key={row.diary._id}>{renderEntry(row)}</div>
            )
          }
        </Virtualizer>
      </StuckRow>
    </div>
  );
}

/**
 * Virtua's `style` is spread first, so that `position` and `top` replace its values for the stuck
 * row only.
 */
function Item({ ref, index, style, children }: CustomItemComponentProps) {
  const isStuck = useContext(StuckRow) === index;
  return (
    <div
      ref={ref}
      className={isStuck ? css.stuck : undefined}
      style={isStuck ? { ...style, position: 'sticky', top: -14 } : style}
    >
      {children}
    </div>
  );
}

/**
 * `Number` drops the leading zero: "2026-03" shows as 3月 and 2026.
 */
const MonthSectionHeader = ({ month, count }: MonthRow) => (
  <h2 className={css.month}>
    <b>{Number(month.slice(5))}月</b>
    {Number(month.slice(0, 4))}
    <small>{count}篇</small>
  </h2>
);
