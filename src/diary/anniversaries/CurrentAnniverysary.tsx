// An anniversary as a card: its name, the day that comes next, and how far away that is.
import type { Plain } from '#core/records/plainData.ts';
import type { Anniversary } from '#core/schema/Anniversary.ts';
import { useDatabase } from '#platform/objectdb/useDatabase.ts';
import { useStores } from '#services/useStores.ts';
import { useTodayUpdateContext } from '#services/useTodayUpdateContext.ts';
import { type SwipeAction, SwipeActionRow } from '#tasklist/cell/SwipeActionRow.tsx';
import { HighlightedText } from '#tasklist/text/HighlightedText.tsx';
import { PressableOpacity } from '#ui/controls/PressableOpacity.tsx';
import { deleteAnniversary } from './anniversaryDocs.ts';
import { describeDay, useTaskRepeat } from './anniversaryTexts.ts';
import css from './CurrentAnniverysary.module.css';
import { daysUntilDate } from './daysUntilDate.ts';

/**
 * `onPress` gets the whole anniversary back, so a list can pass one handler to all its cards.
 */
interface CurrentAnniverysaryProps {
  anniversary: Plain<Anniversary>;
  onPress: (anniversary: Plain<Anniversary>) => void;
  /** Pulled to the left, it can be deleted. */
  showSwipe?: boolean;
  /** What a search has found in its name. */
  highlightWords?: readonly string[];
}

/**
 * With a single action, `onSwipe` below need not look at which one was chosen.
 */
const ACTIONS: readonly SwipeAction[] = [{ title: '删除', color: '#dd2c00' }];

/**
 * `showSwipe` is taken out here and the rest goes to `Countdown` unchanged, so a card looks the
 * same with and without the swipe. A swipe deletes nothing by itself; it opens the question of
 * `useDeleteAnniversary`.
 */
export function CurrentAnniverysary({ showSwipe = false, ...row }: CurrentAnniverysaryProps) {
  const askAndDelete = useDeleteAnniversary();
  return (
    <div className={css.card}>
      {showSwipe ? (
        <SwipeActionRow data={ACTIONS} onSwipe={() => askAndDelete(row.anniversary)}>
          <Countdown {...row} />
        </SwipeActionRow>
      ) : (
        <Countdown {...row} />
      )}
    </div>
  );
}

/** Asks before anything is deleted; `onDeleted` follows. */
export function useDeleteAnniversary(): (anniversary: { _id: string }, onDeleted?: () => void) => void {
  // The hooks run while the component renders, and the returned function may be called later from
  // an event. It needs just an `_id`, so the editor can use it without having the record.
  const { dialogStore } = useStores();
  const database = useDatabase();
  return (anniversary, onDeleted) =>
    dialogStore.show({
      title: '提醒',
      detail: '确定要删除吗？',
      cancelText: '取消',
      onPressCancel: () => {},
      sureText: '确定',
      onPressSure() {
        // Deletion comes first, then `onDeleted`, which for the editor means leaving the page. If
        // the anniversary is gone already, `deleteAnniversary` does nothing and `onDeleted` still
        // runs, so the page closes either way.
        deleteAnniversary(database, anniversary);
        onDeleted?.();
      },
    });
}

type CountdownProps = Pick<CurrentAnniverysaryProps, 'anniversary' | 'onPress' | 'highlightWords'>;

/**
 * The day shown is `targetDate`, not the stored date: a weekly one stored on 2025-01-06 and seen
 * on 2025-03-11 shows 2025-03-17 and 6 days. With search words the line limit is lifted, so that a
 * match far back in a long name is not cut off.
 */
function Countdown({ anniversary, onPress, highlightWords }: CountdownProps) {
  useTodayUpdateContext();
  const { isGone, diffDay, targetDate } = daysUntilDate(anniversary);
  // The short label is an empty string for an anniversary that does not repeat, and then the badge
  // is left out below.
  const repeat = useTaskRepeat(anniversary.repeat, true);
  return (
    <PressableOpacity
      className={`flush ${css.row}`}
      style={{ opacity: isGone ? 0.8 : 1 }}
      data-gone={isGone}
      onPress={() => onPress(anniversary)}
    >
      <span className={css.texts}>
        <span className={css.title}>
          <HighlightedText
            text={anniversary.title}
            highlightWords={highlightWords}
            numberOfLines={highlightWords ? undefined : 1}
          />
        </span>
        <span className={css.day}>
          {repeat && <span className={css.repeat}>{repeat}</span>}
          {describeDay(targetDate, anniversary.isLunar)}
        </span>
      </span>
      <span className={css.count}>
        <b>{diffDay}</b>天{isGone && <span className={css.gone}>已过去</span>}
      </span>
    </PressableOpacity>
  );
}
