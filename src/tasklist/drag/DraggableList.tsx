// A list that is put in order by finger, for lists and sub-lists. A long press lifts a row, and the others make room.
import { memo, useCallback, useMemo, useRef, useState, type ReactNode } from 'react';
import { Shared } from '#core/shared/Shared.ts';
import { ShiftingRows } from '#platform/screen/gestures/ShiftingRows.ts';
import { showToastError } from '#ui/overlays/showToast.ts';
import css from './DraggableList.module.css';
import type { DragPosition } from './DragPosition.ts';
import { findDropIn } from './dropSlot.ts';
import { makePositionList } from './makePositionList.ts';
import type { PositionInfo } from './positionInfo.ts';
import type { RoomMaker } from './RowDrag.ts';
import { sortHomeTasks, type DropSortResult } from './sortHomeTasks.ts';
import { useRowDrag } from './useRowDrag.ts';

interface DraggableListProps<Item> {
  /** In the order shown. */
  items: readonly Item[];
  /** Height and key of a row. */
  getInfo: (item: Item) => PositionInfo;
  /** Draws a row, which shuts its actions while it is lifted. Keep its identity: all rows are drawn anew with a new one. */
  renderRow: (item: Item, isLifted: boolean) => ReactNode;
  /** Draws the copy under the finger, which takes no press. By default it looks as the row does. */
  renderFloating?: (item: Item) => ReactNode;
  /** Writes the new order. `onFail` tells the user why that was refused. */
  onDrop: (drop: DropSortResult<Item>, onFail: (message: string) => void) => void;
  /** The gap above every row, by default the usual one. */
  marginTop?: number;
  /** Free above the first gap. */
  initTop?: number;
  /** Free at either side of the rows. */
  marginSide?: number;
  /** Free below everything. */
  paddingBottom?: number;
  /** Height of the bars that cover the list's lower edge. */
  bottomInset?: number;
  /** Stands below the last row and scrolls with it. */
  ListFooterComponent?: ReactNode;
  /** Stands there without any row. */
  ListEmptyComponent?: ReactNode;
}

/** Milliseconds. */
const LONG_PRESS = 500;

export function DraggableList<Item>({
  items,
  getInfo,
  renderRow,
  renderFloating = (item) => renderRow(item, false),
  onDrop,
  marginTop,
  initTop = 0,
  marginSide = 0,
  paddingBottom = 0,
  bottomInset = 0,
  ListFooterComponent,
  ListEmptyComponent,
}: DraggableListProps<Item>) {
  const scroller = useRef<HTMLDivElement>(null);
  const floating = useRef<HTMLDivElement>(null);
  const [rows] = useState(() => new ShiftingRows());
  const positions = useMemo(
    () => makePositionList({ list: items, getInfo, initTop, marginTop }).positionList,
    [items, getInfo, initTop, marginTop],
  );
  const { shown, lifted } = useRowDrag<Item, never>({
    scroller,
    floating,
    positions,
    hold: LONG_PRESS,
    bottomInset,
    room: makeRoomBetween(rows),
    onDrop(before, drop) {
      const now = findDropIn(positions, before, drop);
      const move = now && sortHomeTasks(positions, now.from, now.to);
      if (move) onDrop(move, (text2) => showToastError({ text1: '提示', text2 }));
    },
  });
  const last = shown.at(-1);
  return (
    <div className={css.list}>
      <div ref={scroller} className={`scroller ${css.view}`} style={{ paddingBottom }}>
        {last ? (
          <div className={css.rows} style={{ height: last.top + last.height }}>
            {shown.map((position) => (
              <Row
                key={position.key}
                rows={rows}
                position={position}
                isLifted={position === lifted}
                marginSide={marginSide}
                renderRow={renderRow}
              />
            ))}
          </div>
        ) : (
          ListEmptyComponent
        )}
        {ListFooterComponent}
      </div>
      {lifted && (
        <div
          ref={floating}
          className={css.floating}
          style={{ height: lifted.height, left: marginSide, right: marginSide }}
          inert
        >
          {renderFloating(lifted.data)}
        </div>
      )}
    </div>
  );
}

/** Each step can be felt. */
const makeRoomBetween = (rows: ShiftingRows): RoomMaker => ({
  lift(positions, { index }) {
    Shared.triggerFeedback();
    rows.lift(positions, index);
    return (_, centerY) => {
      if (rows.moveTo(centerY)) Shared.triggerFeedback();
    };
  },
  drop: () => rows.drop(),
});

interface RowProps<Item> extends Pick<DraggableListProps<Item>, 'renderRow' | 'marginSide'> {
  rows: ShiftingRows;
  position: DragPosition<Item, never>;
  isLifted: boolean;
}

function RowView<Item>({ rows, position, isLifted, marginSide, renderRow }: RowProps<Item>) {
  const { key, top, height, data } = position;
  const register = useCallback(
    (element: HTMLElement | null) => (element ? rows.register(key, element) : undefined),
    [rows, key],
  );
  return (
    <div
      ref={register}
      className={css.row}
      style={{ top, height, left: marginSide, right: marginSide }}
      data-key={key}
    >
      {renderRow(data, isLifted)}
    </div>
  );
}

/** The lift draws one row anew, the others only make room. */
const Row = memo(RowView) as typeof RowView;
