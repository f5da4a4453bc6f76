// How the card of a week's review looks, in each of its states.
import { format } from 'date-fns/format';
import type { ReactNode } from 'react';
import { formatWeekDay } from '#core/dates/dateText.ts';
import { REVIEWS_PER_WEEK } from '#core/records/reviewAllowance.ts';
import { PressableOpacity } from '#ui/controls/PressableOpacity.tsx';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { MoreVerticalIcon } from '#ui/icons/outlineIcons.ts';
import { Spinner } from '#ui/media/Spinner.tsx';
import { PopMenuCard, PopMenuItem } from '#ui/menus/PopMenuCard.tsx';
import { SmartPopButton } from '#ui/menus/SmartPopButton.tsx';
import css from './ReviewCard.module.css';
import type { ReviewItem, WeekCounts } from './ReviewItem.ts';

/**
 * Draws the card from its props alone and keeps no state; presses go back to the parent through
 * callbacks, and an optional action that is undefined loses its menu entry. ReviewCard builds the
 * header and the counts, then hands all its props to Body, which shows just one thing: the wait,
 * the lock, the review, the day from which one can be made, or the button that makes it. Actions
 * and mood appear in the header only beside a review that is open to view.
 */
interface ReviewActions {
  onReplay: () => void;
  /** Without it none is left this week. */
  onRegenerate: (() => void) | undefined;
  /** Without it there is no earlier one. */
  onRestore: (() => void) | undefined;
  onShare: () => void;
}

interface ReviewCardProps extends ReviewActions {
  /** null when nothing runs. */
  busyText: string | null;
  /**
   * Given even while the diary is locked: Body needs to know that there is a review to cover.
   */
  review: ReviewItem | null;
  generatedAt: Date | null;
  /** null for a review that was made without. */
  counts: WeekCounts | null;
  /** null when the week can be reviewed by now. */
  availableFrom: Date | null;
  /** Asks for the diary's password, without which the review is covered; null while the diary is open. */
  onUnlock: (() => void) | null;
  onGenerate: () => void;
  onPreview: () => void;
}

/**
 * While onUnlock is set, the header works with null in place of the review, which takes away mood
 * and menu together. Body gets the untouched props, so it can still tell a locked review from a
 * missing one. The menu also goes while something runs, so no second request starts from here.
 */
export function ReviewCard(props: ReviewCardProps) {
  const { busyText, counts, onUnlock } = props;
  const review = onUnlock ? null : props.review;
  return (
    <section className={css.card} aria-label="AI 周记">
      <h2 className={css.header}>
        <i className={css.spark} aria-hidden>
          ✦
        </i>
        <span className={css.title}>AI 周记</span>
        {review?.mood && <span className={css.mood}>{review.mood}</span>}
        {review && busyText === null && <Actions {...props} />}
      </h2>
      {counts && <Counts {...counts} />}
      <Body {...props} />
    </section>
  );
}

const Actions = ({ onReplay, onRegenerate, onRestore, onShare }: ReviewActions) => (
  <>
    <PressableOpacity className={`small ${css.action}`} aria-label="分享" onPress={onShare}>
      <IconFont name="icon_share" size={18} />
    </PressableOpacity>
    <SmartPopButton
      className={`small ${css.action}`}
      aria-label="更多"
      offsetX={-8}
      renderPopView={() => (
        <PopMenuCard>
          <PopMenuItem title="重新观看" onPress={onReplay} />
          {onRegenerate && <PopMenuItem title="重新生成" onPress={onRegenerate} />}
          {onRestore && <PopMenuItem title="恢复上一版" onPress={onRestore} />}
        </PopMenuCard>
      )}
    >
      <MoreVerticalIcon size={18} color="currentColor" />
    </SmartPopButton>
  </>
);

/**
 * The middle number is derived: 5 tasks with 3 completed show 3, 2 and the diary count. The labels
 * serve as keys, so they must differ.
 */
const Counts = ({ taskTotal, taskCompleted, diaryCount }: WeekCounts) => (
  <div className={css.counts}>
    {[
      ['完成任务', taskCompleted],
      ['未完成', taskTotal - taskCompleted],
      ['篇日记', diaryCount],
    ].map(([label, count]) => (
      <p key={label}>
        <b>{count}</b>
        <small>{label}</small>
      </p>
    ))}
  </div>
);

/**
 * The order of the checks is the rule here, since several conditions can hold at once. An existing
 * review comes before availableFrom, so it stays visible even if the week can't be reviewed yet.
 */
function Body({
  busyText,
  review,
  generatedAt,
  counts,
  availableFrom,
  onUnlock,
  onGenerate,
  onPreview,
  onReplay,
}: ReviewCardProps) {
  // Compared with null, not by truth: an empty text would still mean that something runs.
  if (busyText !== null) {
    return (
      <p className={css.busy} role="status">
        <Spinner color="var(--main)" />
        {busyText}
      </p>
    );
  }
  // Without a review there is nothing to cover, so a locked diary falls through to the preview row
  // or the button.
  if (review && onUnlock) {
    return (
      <Row onPress={onUnlock} action="解锁">
        <b>日记已锁定</b>
        <small>请验证密码后查看回顾</small>
      </Row>
    );
  }
  if (review) return <Review review={review} generatedAt={generatedAt} onReplay={onReplay} />;
  // The day is shown as weekday and date; a press opens the preview instead of making a review.
  if (availableFrom) {
    return (
      <Row onPress={onPreview} action="先看看效果">
        <b>{`${formatWeekDay(availableFrom.getDay())}（${format(availableFrom, 'MM.dd')}）起可生成`}</b>
        <small>周末生成，这一周的回顾更完整</small>
      </Row>
    );
  }
  // Counts that are null become zeros, which disables the button just as an empty week does. One
  // task or one diary entry is enough to enable it: 0 + 1 > 0.
  const { taskTotal = 0, diaryCount = 0 } = counts ?? {};
  const hasRecords = taskTotal + diaryCount > 0;
  return (
    <>
      <PressableOpacity className={css.generate} disabled={!hasRecords} onPress={onGenerate}>
        ✦ 生成 AI 周记
      </PressableOpacity>
      <p className={css.hint}>
        {hasRecords
          ? `基于本周 ${taskTotal} 个任务 · ${diaryCount} 篇日记 · 每周可生成 ${REVIEWS_PER_WEEK} 次`
          : '本周还没有记录，添加任务或写篇日记后即可生成'}
      </p>
    </>
  );
}

interface RowProps {
  children: ReactNode;
  /** What a press does, in words. */
  action: string;
  onPress: () => void;
}

const Row = ({ children, action, onPress }: RowProps) => (
  <PressableOpacity className={css.row} onPress={onPress}>
    <span>{children}</span>
    <em>
      {action}
      <IconFont name="icon_right" size={12} />
    </em>
  </PressableOpacity>
);

/**
 * Body has ruled out null by the time it renders Review, so the type is narrowed here and Review
 * needs no check of its own.
 */
type ReviewProps = Pick<ReviewCardProps, 'generatedAt' | 'onReplay'> & { review: ReviewItem };

/**
 * An empty opening, closing or list of highlights leaves no element behind; the body is rendered
 * regardless. The unread row and the menu's replay entry call the same onReplay. A generatedAt of
 * null drops only the time from the last line.
 */
const Review = ({
  review: {
    hasRead,
    highlights,
    summary: { opening, body, closing },
  },
  generatedAt,
  onReplay,
}: ReviewProps) => (
  <>
    {!hasRead && (
      <PressableOpacity className={css.unread} onPress={onReplay}>
        你的本周回顾已就绪，点击回放
        <IconFont name="icon_right" size={12} />
      </PressableOpacity>
    )}
    <div className={css.summary}>
      {opening && <b>{opening}</b>}
      <p>{body}</p>
      {closing && <strong>{closing}</strong>}
    </div>
    {highlights.length > 0 && (
      <div className={css.highlights}>
        <h3>高光时刻</h3>
        <ul>
          {highlights.map((line, index) => (
            // Two may say the same.
            // oxlint-disable-next-line react/no-array-index-key
            <li key={index}>{line}</li>
          ))}
        </ul>
      </div>
    )}
    <p className={css.made}>✦ AI 生成{generatedAt && ` · ${format(generatedAt, 'MM.dd HH:mm')}`}</p>
  </>
);
