// The AI review of a week on the page of its journal: having one written, watching it, sharing it.
import { observer } from 'mobx-react-lite';
import { useEffect, useState } from 'react';
import { dateFromDateOnly, moveDays } from '#core/dates/day.ts';
import { countReviews, REVIEWS_PER_WEEK } from '#core/records/reviewAllowance.ts';
import { hasAiReview } from '#core/records/weekJournal.ts';
import { NOTE_AI_STATUS, type Note } from '#core/schema/Note.ts';
import { diaryLockStore } from '#diary/lock/DiaryLockStore.ts';
import { whenUnlocked } from '#diary/lock/whenUnlocked.ts';
import { onDemand } from '#services/onDemand.tsx';
import { rootNavigation } from '#services/RootRoutes.ts';
import { useStores } from '#services/useStores.ts';
import { systemClock } from '#sync/run/Clock.ts';
import { showToastError } from '#ui/overlays/showToast.ts';
import { countWeek } from './buildWeekFilmItems.ts';
import { connectReviews } from './connectReviews.ts';
import { ReviewCard } from './ReviewCard.tsx';
import { ReviewFlow } from './ReviewFlow.ts';
import { countsOf, type ReviewItem, toReviewItem, type WeekCounts } from './ReviewItem.ts';
import { useWeekFilmItems } from './useWeekFilmItems.ts';

/**
 * Connects a ReviewFlow, which runs the requests, to the card and to the full reveal, whose code
 * loads on demand. The journal note supplies the finished review and the generations already used,
 * while the week's items supply live counts and the film. Presses on the card pass through a
 * password check or a confirming dialog where needed, then reach the flow; its busyText and reveal
 * are observed here, so changes to them render the section again.
 */
const ReviewRevealAnimation = onDemand(
  async () => (await import('./reveal/ReviewRevealAnimation.tsx')).ReviewRevealAnimation,
);

/**
 * The flow and the availability are set up once per mount. Without a key, another week would
 * inherit both, along with a run still going on for the first.
 */
interface WeekReviewSectionProps {
  /** The week's first day, "YYYY-MM-DD". Give the section a key for it. */
  startDateString: string;
  note: Note;
}

/** Days after the first one from which on a week can be reviewed: its weekend, or nearly so. */
const AVAILABLE_AFTER = 5;

/**
 * Hands over the ReviewItem, a copy, so the poster doesn't change when the journal does.
 */
const share = (item: ReviewItem) => rootNavigation.navigate('ShareReviewPoster', { review: item });

export const WeekReviewSection = observer(function WeekReviewSection({
  startDateString,
  note,
}: WeekReviewSectionProps) {
  const { dialogStore } = useStores();
  // A review retells the diary, and what plays it shows the titles of the week's entries.
  const { isLocked } = diaryLockStore;
  const [flow] = useState(() => new ReviewFlow({ clock: systemClock, connect: connectReviews }));
  // A run may outlast the page. After leave it can still finish and show its message, but opens no
  // reveal.
  useEffect(() => () => flow.leave(), [flow]);

  // For a week that starts on 2025-03-03, a Monday, this is Saturday the 8th.
  const availableFrom = moveDays(dateFromDateOnly(startDateString), AVAILABLE_AFTER);
  // As it was when the user came.
  const [isAvailable] = useState(() => new Date() >= availableFrom);
  // The same items feed the counts and the film, so the two agree.
  const items = useWeekFilmItems(startDateString);
  const counts = countWeek(items);
  const review = hasAiReview(note) ? toReviewItem(note) : null;
  // Never below zero, even if the note records more reviews than the allowance. At zero the card
  // gets no onRegenerate.
  const remaining = Math.max(0, REVIEWS_PER_WEEK - countReviews(note));

  const ask = (title: string, detail: string, sureText: string, onPressSure: () => void) =>
    dialogStore.show({ title, detail, cancelText: '取消', onPressCancel: () => {}, sureText, onPressSure });

  // Serves first and repeated generation alike. The note's aiGeneratedAt goes along, and by it the
  // flow knows a new review from the present one. The promise is dropped because the flow tells of
  // failures itself.
  const generate = () => void flow.generate(startDateString, note);

  // The dialog says what will be sent to the AI service; nothing is requested until the user
  // confirms.
  const askToGenerate = () =>
    ask(
      '确认生成 AI 回顾？',
      [
        `AI 将基于本周的 ${counts.taskTotal} 个任务、${counts.diaryCount} 篇日记为你生成回顾。`,
        '生成时，本周的任务、日记与周记内容将发送给 AI 服务，仅用于生成这份回顾。',
        `AI 回顾每周最多可生成 ${REVIEWS_PER_WEEK} 次（含重新生成）。`,
      ].join('\n\n'),
      '确认生成',
      generate,
    );
  const askToRegenerate = () => {
    if (remaining === 0) {
      showToastError({ text1: `本周 AI 生成次数已用完（${REVIEWS_PER_WEEK} 次）` });
      return;
    }
    ask(
      '重新生成 AI 回顾？',
      `重新生成会覆盖当前的 AI 回顾内容，并消耗 1 次；之后可从菜单恢复上一版。\n\n本周还可生成 ${remaining} 次。`,
      '重新生成',
      generate,
    );
  };
  // Works on the journal's id, not on the week, and opens no reveal: the restored text shows up on
  // the card.
  const askToRestore = () =>
    ask('恢复上一版回顾？', '将恢复为重新生成前的内容。', '恢复', () => void flow.restore(note._id));

  const { reveal } = flow;
  // Empty for a preview and while the review is still awaited; the reveal then gets no onShare.
  const shared = reveal?.isPreview ? null : reveal?.item;
  // A review shows the counts it was based on, which may differ from the live ones shown without
  // it. Locking the diary takes the reveal off the page but leaves it in the flow, so it returns
  // on unlocking unless it was closed meanwhile.
  return (
    <>
      <ReviewCard
        busyText={flow.busyText}
        review={review}
        generatedAt={note.aiGeneratedAt}
        counts={review ? countsOf(note) : counts}
        availableFrom={isAvailable ? null : availableFrom}
        onUnlock={isLocked ? () => whenUnlocked(() => {}) : null}
        onGenerate={() => whenUnlocked(askToGenerate)}
        onRegenerate={remaining > 0 ? () => whenUnlocked(askToRegenerate) : undefined}
        onRestore={note.aiHasPreviousVersion ? askToRestore : undefined}
        onReplay={() => flow.replay(note)}
        onPreview={() => whenUnlocked(() => flow.open(previewOf(startDateString, counts), true))}
        onShare={() => share(toReviewItem(note))}
      />
      {reveal && !isLocked && (
        <ReviewRevealAnimation
          review={reveal.item}
          filmItems={items}
          loading={reveal.item === null}
          loadingText={reveal.caption}
          onClose={() => flow.close()}
          onShare={shared ? () => share(shared) : undefined}
        />
      )}
    </>
  );
});

/** How the week would look by now. */
function previewOf(startDateString: string, counts: WeekCounts): ReviewItem {
  const { taskTotal, taskCompleted, diaryCount } = counts;
  // A count of zero yields false and is filtered out: 5 tasks, 3 completed and no diary entry give
  // two lines. If none is left, a single stand-by line is shown.
  const highlights = [
    taskCompleted > 0 && `完成了 ${taskCompleted} 个任务`,
    taskTotal > 0 && `本周共 ${taskTotal} 个任务`,
    diaryCount > 0 && `写了 ${diaryCount} 篇日记`,
  ].filter((line) => line !== false);
  // Built from the counts alone, without the server. It goes straight to flow.open, so no journal
  // is marked as read.
  return {
    _id: 'preview',
    startDate: dateFromDateOnly(startDateString),
    startDateString,
    summary: {
      opening: '这是效果预览，数字来自你本周的真实记录。',
      body: `目前有 ${taskTotal} 个任务，完成 ${taskCompleted} 个，写了 ${diaryCount} 篇日记。`,
      closing: '',
    },
    highlights: highlights.length > 0 ? highlights : ['本周还没有太多记录'],
    mood: '效果预览',
    status: NOTE_AI_STATUS.READY,
    hasRead: true,
  };
}
