// A journal in the history: its card, and beside it the part of the timeline on which months begin and end.
import { getMonthsFromWeekOfStart } from '#core/dates/week.ts';
import { hasAiReview } from '#core/records/weekJournal.ts';
import type { Note } from '#core/schema/Note.ts';
import { SwipeActionRow } from '#tasklist/cell/SwipeActionRow.tsx';
import css from './HistoryCell.module.css';
import { NoteCard, ReviewSummaryRow } from './NoteCard.tsx';
import { readMonths } from './readMonths.ts';

interface Place {
  isFirst: boolean;
  isEnd: boolean;
  /** Empty except where the year changes. */
  yearLabel: string;
}

interface HistoryCellProps extends Place {
  data: Note;
  firstDay: Date;
  onPress: () => void;
  onDelete: () => void;
}

const ACTIONS = [{ title: '删除', color: '#dd2c00' }];
/** Layout pixels. */
const ACTION_WIDTH = 120;

export function HistoryCell({ data, firstDay, onPress, onDelete, ...place }: HistoryCellProps) {
  return (
    <article className={css.row} data-first={place.isFirst} data-last={place.isEnd}>
      <HistoryLeft dates={getMonthsFromWeekOfStart(firstDay)} {...place} />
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

/** `dates`: the first and the last day of the week. */
function HistoryLeft({ dates, yearLabel, ...place }: Place & { dates: readonly [Date, Date] }) {
  const { month, isQuiet, position, marker } = readMonths(dates, place);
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
