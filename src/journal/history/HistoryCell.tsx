// A journal in the history: its card, and beside it the part of the timeline on which months begin and end.
import { hasAiReview } from '#core/records/weekJournal.ts';
import type { Note } from '#core/schema/Note.ts';
import { SwipeActionRow } from '#tasklist/cell/SwipeActionRow.tsx';
import css from './HistoryCell.module.css';
import { NoteCard, ReviewSummaryRow } from './NoteCard.tsx';
import type { MonthMark } from './readMonths.ts';

/**
 * What listWeeks works out for a row from its neighbours; a cell can't tell it from its own
 * journal.
 */
interface MonthLabels {
  monthMark: MonthMark;
  /** Empty except where the year changes. */
  yearLabel: string;
}

interface HistoryCellProps extends MonthLabels {
  data: Note;
  /**
   * The first and the last row of the whole list, not of a month. A single journal is both.
   */
  isFirst: boolean;
  isEnd: boolean;
  onPress: () => void;
  onDelete: () => void;
}

/**
 * The swipe goes straight to onDelete without asking which action it was. A second entry here
 * would need a handler that tells them apart.
 */
const ACTIONS = [{ title: '删除', color: '#dd2c00' }];
/** Layout pixels. */
const ACTION_WIDTH = 120;

/**
 * The labels are passed on as the rest of the props, so a field added to MonthLabels reaches
 * HistoryLeft without a change here.
 */
export function HistoryCell({ data, isFirst, isEnd, onPress, onDelete, ...labels }: HistoryCellProps) {
  return (
    <article className={css.row} data-first={isFirst} data-last={isEnd}>
      <HistoryLeft {...labels} />
      <div className={css.card}>
        <SwipeActionRow data={ACTIONS} cellWidth={ACTION_WIDTH} onSwipe={onDelete}>
          <NoteCard data={data} onPress={onPress}>
            {hasAiReview(data) && <ReviewSummaryRow note={data} />}
          </NoteCard>
        </SwipeActionRow>
      </div>
    </article>
  );
}

/**
 * An empty month or year leaves out its element, and a null marker leaves the line bare. A week in
 * the middle of a month thus shows only the line running through.
 */
function HistoryLeft({ monthMark: { month, isQuiet, position, marker }, yearLabel }: MonthLabels) {
  return (
    <div className={css.left} data-position={position}>
      <div className={css.labels}>
        {month && <span data-quiet={isQuiet}>{month}</span>}
        {yearLabel && <small>{yearLabel}</small>}
      </div>
      <div className={css.line}>{marker && <i className={css.marker} data-marker={marker} />}</div>
    </div>
  );
}
