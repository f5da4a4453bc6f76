// The poster of a weekly review, as the review was when the page opened. It retells the diary, and is covered while that is locked.
import { format } from 'date-fns/format';
import { getWeekTitle } from '#core/dates/dateText.ts';
import { getMonthsFromWeekOfStart } from '#core/dates/week.ts';
import { dayWithin } from '#core/records/weekJournal.ts';
import { DiaryGate } from '#diary/lock/DiaryGate.tsx';
import type { ReviewItem, WeekCounts } from '#journal/review/ReviewItem.ts';
import type { ScreenProps } from '#platform/screen/navigation/ScreenTable.ts';
import { BaseStore } from '#services/BaseStore.ts';
import { NavBar, useGoBack } from '#services/NavBar.tsx';
import type { RootRoutes } from '#services/RootRoutes.ts';
import { screenObserver } from '#services/screenObserver.tsx';
import { posterNavBar, PosterPage } from './PosterPage.tsx';
import css from './ShareReviewPoster.module.css';

/** From before the numbers were kept. */
const NO_STATS: WeekCounts = { taskTotal: 0, taskCompleted: 0, diaryCount: 0 };

/**
 * The review travels whole in the route's params, so nothing is looked up here and later edits to
 * the record don't reach the poster. The bar is drawn inside the gate, not handed over as
 * `navProps`, so the gate stands around both bar and poster. The safe bottom is off because
 * `PosterPage` adds that inset under its own button.
 */
export const ShareReviewPoster = screenObserver<BaseStore, ScreenProps<RootRoutes, 'ShareReviewPoster'>>(
  BaseStore,
  function ShareReviewPoster({ route }) {
    return (
      <DiaryGate onBack={useGoBack() ?? undefined}>
        <NavBar {...posterNavBar('分享海报')} />
        <ReviewPoster review={route.params.review as ReviewItem} />
      </DiaryGate>
    );
  },
  { showSafeBottom: false },
);

function ReviewPoster({ review }: { review: ReviewItem }) {
  // `stats` may be absent; the counts then fall back to `NO_STATS` and show three zeros.
  const { startDate, mood, stats, summary, highlights } = review;
  const { title } = getWeekTitle(dayWithin(review), false);
  // Month and day only, so 3 March becomes "03.03"; two dates would read "03.03 – 03.09".
  const days = getMonthsFromWeekOfStart(startDate).map((day) => format(day, 'MM.dd'));
  return (
    <PosterPage
      action="分享这一周"
      subject={`${title}回顾`}
      slogan="记录我的每一周"
      scanHint="扫码，开始你的周记 ›"
    >
      <header className={css.header}>
        <span className={css.star}>✦</span>
        <h2>{title}</h2>
        <p className={css.days}>{days.join(' – ')}</p>
        {mood && <p className={css.mood}>本周关键词 · {mood}</p>}
      </header>
      <Counts stats={stats ?? NO_STATS} />
      <Summary summary={summary} />
      {highlights.length > 0 && <Highlights highlights={highlights} />}
    </PosterPage>
  );
}

/**
 * Unfinished is not stored but derived: 7 tasks with 5 completed show 5 and 2. This needs
 * `taskCompleted` to stay within `taskTotal`.
 */
const Counts = ({ stats }: { stats: WeekCounts }) => (
  <div className={css.counts}>
    <p>
      <b>{stats.taskCompleted}</b>完成
    </p>
    <p>
      <b>{stats.taskTotal - stats.taskCompleted}</b>未完成
    </p>
    <p>
      <b>{stats.diaryCount}</b>日记
    </p>
  </div>
);

/**
 * Each part may be empty and then leaves no element behind, so no blank heading or paragraph takes
 * up room in the picture.
 */
const Summary = ({ summary: { opening, body, closing } }: Pick<ReviewItem, 'summary'>) => (
  <section className={css.summary}>
    {opening && <h3>{opening}</h3>}
    {body && <p>{body}</p>}
    {closing && <p className={css.closing}>{closing}</p>}
  </section>
);

/**
 * Mounted only for a list that isn't empty, so the heading never stands alone.
 */
const Highlights = ({ highlights }: Pick<ReviewItem, 'highlights'>) => (
  <section className={css.highlights}>
    <h3>高光时刻</h3>
    <ul>
      {highlights.map((highlight) => (
        <li key={highlight}>{highlight}</li>
      ))}
    </ul>
  </section>
);
