// Rows that can be ticked and put in order by finger. A box that floats over them merges the ticked ones into the row on which it is
// let go.
import { observer } from 'mobx-react-lite';
import { useEffect, useRef, useState } from 'react';
import { AnimatedValue } from '#platform/screen/motion/AnimatedValue.ts';
import { DraggableList } from '#tasklist/drag/DraggableList.tsx';
import { DraggableBox } from '#ui/controls/DraggableBox.tsx';
import { EmptyView } from '#ui/controls/EmptyView.tsx';
import { PaneSizeProvider, usePaneSize } from '#ui/controls/PaneSizeProvider.tsx';
import { IconFont } from '#ui/icons/IconFont.tsx';
import css from './DragList.module.css';
import type { ReportRow, ReportRows } from './ReportRows.ts';

/** Layout pixels. */
const ROW_HEIGHT = 45;
/**
 * The box starts at the lower right. In a pane of 375 × 600 its corner is at x = 375 - 45 - 10 =
 * 320 and y = 600 - 45 - 80 = 475.
 */
const BOX = 45;
const BOX_RIGHT = 10;
const BOX_BOTTOM = 80;

/**
 * The key has to be the row's id, since MergeBox passes the data-key of the row it finds to
 * mergeInto.
 */
const getInfo = ({ _id }: ReportRow) => ({ id: _id, key: _id, height: ROW_HEIGHT, isIgnore: false });

export const DragList = observer(function DragList({ report }: { report: ReportRows }) {
  // Kept in state so that the list gets the same function at every render. It holds on to the
  // report of the first render, so a mounted list must keep its report.
  const [renderRow] = useState(() => (row: ReportRow) => (
    <ReportCell data={row} onSelectItem={() => report.toggle(row._id)} />
  ));
  // A drop becomes a new index by the number of rows crossed: row 3 dragged up over two goes to 1,
  // row 0 dragged down over two goes to 2.
  return (
    <PaneSizeProvider className={css.list}>
      <DraggableList
        items={report.rows}
        getInfo={getInfo}
        renderRow={renderRow}
        marginTop={1}
        onDrop={({ draggerItem: { index }, crossItems: { length }, isUpper }) =>
          report.move(index, isUpper ? index - length : index + length)
        }
        ListEmptyComponent={<EmptyView height="100%" />}
      />
      {report.selected.length > 0 && <MergeBox report={report} />}
    </PaneSizeProvider>
  );
});

interface ReportCellProps {
  data: ReportRow;
  onSelectItem: () => void;
}

const ReportCell = ({ data: { title, duration, isSelected }, onSelectItem }: ReportCellProps) => (
  <button
    type="button"
    role="checkbox"
    aria-checked={isSelected}
    className={`flush ${css.row}`}
    onClick={onSelectItem}
  >
    <i className={css.tick} />
    <span className={css.title}>{title}</span>
    <IconFont name="icon_time" size={14} />
    {duration}
  </button>
);

/**
 * Mounted only while something is ticked, so its place and its target start afresh with each new
 * selection.
 */
const MergeBox = observer(function MergeBox({ report }: { report: ReportRows }) {
  const face = useRef<HTMLSpanElement>(null);
  const target = useRef<HTMLElement>(null);
  // Shared with DraggableBox, which moves it during the drag; the effect below listens to it to
  // find the row behind.
  const [y] = useState(() => new AnimatedValue(0));
  const { width, height } = usePaneSize();

  // Marks the row directly in the document and keeps it in a ref, so dragging causes no render.
  // The old mark goes first, which leaves one row marked at most.
  const aim = (row: HTMLElement | null) => {
    target.current?.removeAttribute('data-target');
    row?.setAttribute('data-target', '');
    target.current = row;
  };
  // The effect returns what subscribe returns, so that the listening ends with the box.
  useEffect(
    () =>
      y.subscribe(() => {
        // Zero is the place of rest. Without this check, setting y back after a drop would mark
        // whichever row lies behind the resting box.
        if (y.get() !== 0) aim(findRowBehind(face.current!));
      }),
    [y],
  );
  return (
    <DraggableBox
      initFrame={{ x: width - BOX - BOX_RIGHT, y: height - BOX - BOX_BOTTOM, width: BOX, height: BOX }}
      safeFrame={{ x: 0, y: 0, width, height }}
      initTranslateY={y}
      onEndDrag={() => {
        // Read before aim(null), which forgets the target.
        const id = target.current?.dataset.key;
        aim(null);
        // Let go beside the rows, the box merges nothing and the ticks stay.
        if (id === undefined) return;
        // Comes before the merge, which empties the selection and with it removes this box.
        y.set(0);
        report.mergeInto(id);
      }}
      accessibilityLabel="拖到一行上合并"
      renderContent={() => (
        <span ref={face} className={css.box}>
          {report.selected.at(-1)?.title}
        </span>
      )}
    />
  );
});

/** The one at the height of the box's middle. */
function findRowBehind(box: HTMLElement): HTMLElement | null {
  // Box and rows are both measured against the window, so scrolling and the shift of the drag are
  // already in the numbers.
  const { top, height } = box.getBoundingClientRect();
  const middle = top + height / 2;
  const rows = box.closest(`.${css.list}`)!.querySelectorAll<HTMLElement>('[data-key]');
  const isBehind = (row: HTMLElement) => {
    const frame = row.getBoundingClientRect();
    // The upper edge belongs to a row, the lower one to the next. With rows at 0 to 45 and 45 to
    // 90, a middle of 45 finds only the second.
    return frame.top <= middle && middle < frame.bottom;
  };
  return Array.from(rows).find(isBehind) ?? null;
}
