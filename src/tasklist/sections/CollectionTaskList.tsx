// The sections of a task list under each other, with rows that can be dragged from one to another.
import { memo, useCallback, useMemo, useRef, useState, type ReactNode } from 'react';
import type { Task } from '#core/schema/Task.ts';
import { getDropPlacement } from '#tasks/order/dropPlacement.ts';
import { showToastError } from '#ui/overlays/showToast.ts';
import type { DragPosition } from '#tasklist/drag/DragPosition.ts';
import { findDropIn, type Drop } from '#tasklist/drag/dropSlot.ts';
import { makePositionListFromSection } from '#tasklist/drag/makePositionList.ts';
import { makePositionInfoFromTask } from '#tasklist/drag/positionInfo.ts';
import type { RoomMaker } from '#tasklist/drag/RowDrag.ts';
import { sortHomeTasks } from '#tasklist/drag/sortHomeTasks.ts';
import { SteppingRows } from '#tasklist/drag/SteppingRows.ts';
import { updateTaskSorted } from '#tasklist/drag/updateTaskSorted.ts';
import { useRowDrag } from '#tasklist/drag/useRowDrag.ts';
import { useRowWindow } from '#tasklist/drag/useRowWindow.ts';
import type { AnyTask } from '#tasklist/cell/AnyTask.ts';
import { HomeHeaderCollapse } from '#tasklist/HomeHeader.tsx';
import css from './CollectionTaskList.module.css';
import { dropIndexAtContentY } from './sectionSlots.ts';
import { TaskRow, TaskRowCard } from './TaskRow.tsx';
import type { TaskSection } from './useTaskWithEid.ts';

/**
 * Lays sections out as one flat run of headers and tasks, each with a fixed top and height, and
 * draws just the rows in the scroller's window. A long press lifts a row: `useRowDrag` then drives
 * a floating copy, while `SteppingRows` moves the row elements aside. The drop is translated into
 * the current positions, checked, and handed to `updateTaskSorted`. Nothing here reorders the rows
 * by itself; a new order arrives as new `positions`.
 */
interface DraggableTaskListProps {
  /** With the headers of sections among them, or without any. */
  positions: readonly TaskPosition[];
  onToggleSection?: (sectionKey: string) => void;
  /** Must stay the same function. By default it draws a `TaskRow`. */
  renderTask?: (task: AnyTask, isLifted: boolean) => ReactNode;
  /** Height of the bars that cover the list's lower edge. */
  bottomInset?: number;
  /** Free below the last row. */
  paddingBottom: number;
  /** Stands there without any task. */
  ListEmptyComponent: ReactNode;
}

interface CollectionTaskListProps extends Omit<DraggableTaskListProps, 'positions'> {
  sections: readonly TaskSection[];
}

/**
 * The same `sections` array gives the same position objects, which the memo of `ListRow` compares
 * by identity. A new array lays everything out again.
 */
export const CollectionTaskList = ({ sections, ...list }: CollectionTaskListProps) => (
  <DraggableTaskList {...list} positions={useMemo(() => layOutSections(sections), [sections])} />
);

/** Milliseconds. */
const LONG_PRESS = 420;

export function DraggableTaskList({
  positions,
  onToggleSection,
  renderTask = renderRow,
  bottomInset = 0,
  paddingBottom,
  ListEmptyComponent,
}: DraggableTaskListProps) {
  const scroller = useRef<HTMLDivElement>(null);
  // Filled only while a row is lifted, since the copy is not mounted otherwise.
  const floating = useRef<HTMLDivElement>(null);
  // One instance for the life of the list. Another one would know none of the registered elements,
  // and as a changed prop it would redraw each row.
  const [rows] = useState(() => new SteppingRows());
  const { shown, lifted } = useRowDrag({
    scroller,
    floating,
    positions,
    hold: LONG_PRESS,
    bottomInset,
    room: makeRoomBetween(rows),
    // The positions may have changed during the drag, so the drop is looked up in those of the
    // latest render. A null result moves nothing.
    onDrop: (before, drop) => dropTask(positions, findDropIn(positions, before, drop)),
  });
  const { first, end } = useRowWindow(scroller, shown);

  // `slice` makes a copy, so the push below leaves `shown` alone. With `first` 5 and `end` 20,
  // rows 5 to 19 are drawn; a lifted row 2 is added as the sixteenth and keeps its element through
  // its key.
  const drawn = shown.slice(first, end);
  // The finger belongs to the element that it touched, however far the list scrolls.
  if (lifted && !drawn.includes(lifted)) drawn.push(lifted);
  // Rows are placed by their `top`, so the inner box needs an explicit height to scroll: a last
  // row at 300 with height 60 and a padding of 16 make 376. While a row is lifted, clicks are
  // stopped in the capture phase, before a row's buttons get them.
  return (
    <div className={css.list}>
      <div
        ref={scroller}
        className={`scroller ${css.view}`}
        onClickCapture={(event) => lifted && event.stopPropagation()}
      >
        {shown.length === 0 && ListEmptyComponent}
        <div className={css.rows} style={{ height: endOf(shown) + paddingBottom }}>
          {drawn.map((position) => (
            <ListRow
              key={position.key}
              position={position}
              isLifted={position === lifted}
              rows={rows}
              onToggleSection={onToggleSection}
              renderTask={renderTask}
            />
          ))}
        </div>
      </div>
      {lifted && (
        <div ref={floating} className={css.floating} style={{ height: lifted.height }}>
          <TaskRowCard task={lifted.data} />
        </div>
      )}
    </div>
  );
}

export type TaskPosition = DragPosition<AnyTask, TaskSection>;

/**
 * Defined outside the component to stay the same function; one made on each render would defeat
 * the memo of `ListRow`.
 */
const renderRow = (task: AnyTask, isLifted: boolean) => <TaskRow task={task} isLifted={isLifted} />;

export const layOutSections = (sections: readonly TaskSection[]): readonly TaskPosition[] =>
  makePositionListFromSection<Task, TaskSection>({
    list: sections,
    initTop: 0,
    getInfo: makePositionInfoFromTask,
  }).positionList;

/**
 * Relies on the last position being the lowest. An empty list gives 0, which leaves just the
 * padding.
 */
function endOf(positions: readonly TaskPosition[]): number {
  const last = positions.at(-1);
  return last ? last.top + last.height : 0;
}

const makeRoomBetween = (rows: SteppingRows): RoomMaker => ({
  lift(positions, { index, marginTop, height }) {
    // The gap includes the margin above the row: a margin of 8 and a height of 60 open 68 pixels.
    rows.lift(index, marginTop + height);
    return (fingerY) => rows.moveTo(dropIndexAtContentY(positions, fingerY, index));
  },
  drop: () => rows.drop(),
});

interface ListRowProps extends Pick<DraggableTaskListProps, 'onToggleSection'> {
  position: TaskPosition;
  isLifted: boolean;
  rows: SteppingRows;
  renderTask: (task: AnyTask, isLifted: boolean) => ReactNode;
}

/** Scrolling draws only the rows that come into sight. */
const ListRow = memo(function ListRow({
  position,
  isLifted,
  rows,
  onToggleSection,
  renderTask,
}: ListRowProps) {
  const { key, index, top, height } = position;
  // Stable between renders, so React doesn't detach and attach the ref each time. A new `index`
  // makes a new callback, and the element is registered again under that index.
  const register = useCallback(
    (element: HTMLElement | null) => (element ? rows.register(element, index) : undefined),
    [rows, index],
  );
  return (
    <div ref={register} className={css.row} data-key={key} data-lifted={isLifted} style={{ top, height }}>
      {position.type === 'header' ? (
        <HomeHeaderCollapse
          title={position.data.title}
          detail={position.count}
          isCollapsed={position.data.isCollapsed}
          onPress={() => onToggleSection?.(key)}
        />
      ) : (
        renderTask(position.data, isLifted)
      )}
    </div>
  );
});

function dropTask(positions: readonly TaskPosition[], drop: Drop | null): void {
  if (!drop) return;
  // In a list without headers both groups may be null, and the move goes on. If just one of them
  // is null, the row would enter or leave the sections, and the drop is ignored.
  const move = sortHomeTasks(positions, drop.from, drop.to);
  // Above the first header there is nothing.
  if (!move || (move.curGroup === null) !== (move.targetGroup === null)) return;
  // Finished tasks count here: one that joins them lands where they have made room.
  const rows = positions.map((row) =>
    row.type === 'task' ? { type: row.type, data: row.data } : { type: row.type },
  );
  // Headers stay in `rows` without their data, so `drop.from` and `drop.to` still count the same
  // entries as in `positions`.
  const placement = getDropPlacement(rows, drop.from, drop.to);
  updateTaskSorted({ ...move, placement }, (text2) => showToastError({ text1: '提示', text2 }));
}
