// A card with a short list of tasks: a day of the week, or a quadrant. All rows are of the same height.
import {
  memo,
  useCallback,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
  type CSSProperties,
  type ReactNode,
} from 'react';
import type { ShownTask } from '#tasks/observers/DayLists.ts';
import { useSteadyTasks } from '#tasks/observers/useSteadyTasks.ts';
import { makePositionList } from './makePositionList.ts';
import { makePositionInfoFromWeekTask } from './positionInfo.ts';
import { SteppingRows } from './SteppingRows.ts';
import { useRowWindow } from './useRowWindow.ts';
import { useWeekDragContext, type TaskPosition } from './WeekDragContainer.tsx';
import css from './WeekTaskList.module.css';

interface WeekTaskListProps {
  /** Names the card to a screen reader. */
  label: string;
  /** Tells apart the lists of one container. */
  barrierIndex: number;
  /** In the order shown. */
  tasks: readonly ShownTask[];
  rowHeight: number;
  /** Keep its identity: all rows are drawn anew with a new one. */
  renderTask: (task: ShownTask) => ReactNode;
  /** Stands above the list and doesn't scroll. */
  ListHeaderComponent: ReactNode;
  /** Stands there without any task. */
  ListEmptyComponent: ReactNode;
  /** Of the card. It has `data-hovered` while a dragged row is over it, which it takes when the finger lets go. */
  className?: string;
  style?: CSSProperties;
}

/** So many show in a card of a phone. */
const LIKELY_ROWS = 5;

export function WeekTaskList({
  label,
  barrierIndex,
  tasks,
  rowHeight,
  renderTask,
  ListHeaderComponent,
  ListEmptyComponent,
  className = '',
  style,
}: WeekTaskListProps) {
  const { lists, lifted } = useWeekDragContext();
  const card = useRef<HTMLElement>(null);
  const scroller = useRef<HTMLDivElement>(null);
  const [rows] = useState(() => new SteppingRows());
  const steady = useSteadyTasks(tasks);
  const positions = useMemo(() => layOut(steady, rowHeight), [steady, rowHeight]);
  useLayoutEffect(() => {
    lists.set(barrierIndex, { card: card.current!, scroller: scroller.current!, rows, positions });
    return () => void lists.delete(barrierIndex);
  }, [lists, barrierIndex, rows, positions]);

  const shown = lifted?.shown.get(barrierIndex) ?? positions;
  const { first, end } = useRowWindow(scroller, shown, {
    likelyHeight: LIKELY_ROWS * rowHeight,
    waitsForTouch: true,
  });
  const drawn = shown.slice(first, end);
  const own = lifted?.barrierIndex === barrierIndex ? lifted.row : null;
  // The finger belongs to the element that it touched, however far the list scrolls.
  if (own && !drawn.includes(own)) drawn.push(own);
  return (
    <section ref={card} className={`${css.card} ${className}`} style={style} aria-label={label}>
      {ListHeaderComponent}
      <div ref={scroller} className={`scroller ${css.view}`}>
        {shown.length === 0 && ListEmptyComponent}
        <div className={css.rows} style={{ height: shown.length * rowHeight }}>
          {drawn.map((position) => (
            <Row
              key={position.key}
              rows={rows}
              rowKey={position.key}
              index={position.index}
              task={position.data}
              height={rowHeight}
              isLifted={position === own}
              renderTask={renderTask}
            />
          ))}
        </div>
      </div>
    </section>
  );
}

const layOut = (tasks: readonly ShownTask[], height: number): readonly TaskPosition[] =>
  makePositionList({
    list: tasks,
    initTop: 0,
    marginTop: 0,
    getInfo: (task) => ({ ...makePositionInfoFromWeekTask(task), height }),
  }).positionList;

interface RowProps extends Pick<WeekTaskListProps, 'renderTask'> {
  rows: SteppingRows;
  rowKey: string;
  index: number;
  task: ShownTask;
  height: number;
  isLifted: boolean;
}

/** Drawn anew only when its task or its place is another. */
const Row = memo(function Row({ rows, rowKey, index, task, height, isLifted, renderTask }: RowProps) {
  const register = useCallback(
    (element: HTMLElement | null) => (element ? rows.register(element, index) : undefined),
    [rows, index],
  );
  return (
    <div
      ref={register}
      className={css.row}
      style={{ top: index * height, height }}
      data-key={rowKey}
      data-lifted={isLifted}
    >
      {renderTask(task)}
    </div>
  );
});
