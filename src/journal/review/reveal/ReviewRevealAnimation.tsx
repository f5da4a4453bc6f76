// Plays a weekly review over the whole screen: titles drift while it is awaited, then numbers roll, then words follow. React
// draws each phase once, and the browser moves everything by itself.
import { format } from 'date-fns/format';
import { observer } from 'mobx-react-lite';
import { type CSSProperties, useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import { getWeekTitle } from '#core/dates/dateText.ts';
import { getMonthsFromWeekOfStart } from '#core/dates/week.ts';
import { dayWithin } from '#core/records/weekJournal.ts';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { Shared } from '#core/shared/Shared.ts';
import { useWindowSize } from '#platform/screen/window/viewport.ts';
import { type FilmItem, countWeek } from '#journal/review/buildWeekFilmItems.ts';
import type { ReviewItem } from '#journal/review/ReviewItem.ts';
import { systemClock } from '#sync/run/Clock.ts';
import { READABLE_MAX_WIDTH } from '#ui/controls/layoutWidths.ts';
import { PressableOpacity } from '#ui/controls/PressableOpacity.tsx';
import { ZButton } from '#ui/controls/ZButton.tsx';
import { ZRNModal } from '#ui/controls/ZRNModal.tsx';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { chooseTitles, driftOf, titleSize } from './driftingTitles.ts';
import {
  DEFAULT_REVEAL_DURATIONS,
  type RevealDurations,
  RevealPhase,
  RevealTimeline,
} from './RevealTimeline.ts';
import css from './ReviewRevealAnimation.module.css';
import { RollingCounters } from './RollingCounters.tsx';

interface ReviewRevealAnimationProps {
  /** null while it is still awaited. */
  review: ReviewItem | null;
  /**
   * Used twice: for the titles that drift and for the numbers that roll.
   */
  filmItems: readonly FilmItem[];
  /**
   * Its turn to false starts the timeline. `review` alone only brings the header and, from the
   * summary on, the words.
   */
  loading?: boolean;
  loadingText?: string;
  /**
   * Called a moment after the overlay starts to go, not at the press itself.
   */
  onClose: () => void;
  /** Without it nothing can be shared. */
  onShare?: (() => void) | undefined;
}

const tap = () => Shared.triggerFeedback('impactLight');

/** Milliseconds, as CSS takes them. */
const after = (milliseconds: number): CSSProperties => ({ animationDelay: `${milliseconds}ms` });

/**
 * The phase lives in `RevealTimeline`, and this component draws what belongs to it. Titles drift
 * until `loading` is false, then the timeline moves by itself through the counters to the summary.
 * The step to the highlights waits for the user's press. A timeline plays once, so another review
 * needs a newly mounted component.
 */
export const ReviewRevealAnimation = observer(function ReviewRevealAnimation({
  review,
  filmItems,
  loading = false,
  loadingText = '',
  onClose,
  onShare,
}: ReviewRevealAnimationProps) {
  const durations = DEFAULT_REVEAL_DURATIONS;
  const scene = useRef<HTMLDivElement>(null);
  // The numbers come from the records on the device, not from `review.stats`.
  const { taskCompleted, taskTotal, diaryCount } = countWeek(filmItems);
  // With 5 tasks, 3 of them finished, and 2 diaries, these say 3, 2 and 2. The order matters: a
  // counter's place sets how late it rolls and when its tap comes.
  const counters = [
    { label: '完成', value: taskCompleted },
    { label: '未完成', value: taskTotal - taskCompleted },
    { label: '篇日记', value: diaryCount },
  ];
  // Made once, in the first render, because the constructor notes the time of opening. The least
  // time for the titles counts from there: a review that is ready after 1500 ms waits another
  // 2700, one that is ready after 5000 ms settles at once.
  const [timeline] = useState(
    () =>
      new RevealTimeline({
        clock: systemClock,
        durations,
        onTap: tap,
        // Past React: nothing is drawn anew for it.
        onSettle: () => scene.current?.setAttribute('data-settled', ''),
      }),
  );
  useEffect(() => {
    tap();
    // No tap or phase may come after the unmount. The calls that `close` and `share` have set are
    // not among those that `stop` cancels, so they still arrive.
    return () => timeline.stop();
  }, [timeline]);
  // `counters` is a new array in each render. As a dependency it would run the effect every time;
  // the effect event reads the current one instead. The taps are timed by the values of this
  // moment.
  const settle = useEffectEvent(() => timeline.settle(counters.map(({ value }) => value)));
  // A replay has `loading` false from the start, so it settles from the first run of this effect.
  useEffect(() => {
    if (!loading) settle();
  }, [loading]);

  const insetTop = useSafeAreaStore(({ top }) => top);
  const insetBottom = useSafeAreaStore(({ bottom }) => bottom);
  // Read during the render, so that the observer draws again when either changes.
  const { phase, isShown } = timeline;
  // Shared by the backdrop, the cross and the last button. A second press does nothing, since the
  // timeline ignores `close` once it is no longer shown.
  const close = () => timeline.close(onClose);
  // Phases are numbers in the order of play. The summary therefore stays mounted in the highlights
  // phase, where it is marked as leaving. Without a review the counters still play, but no words
  // follow.
  const hasWords = review !== null && phase >= RevealPhase.SUMMARY;
  return (
    <ZRNModal
      isVisible={isShown}
      label="本周回顾"
      className={css.overlay}
      backdropOpacity={0}
      animationIn="fadeIn"
      animationOut="fadeOut"
      animationOutTiming={80}
      onBackdropPress={close}
    >
      <div
        ref={scene}
        className={css.scene}
        style={
          {
            '--inset-top': `${insetTop}px`,
            '--inset-bottom': `${insetBottom}px`,
            '--readable': `${READABLE_MAX_WIDTH}px`,
            '--settle': `${durations.settleMs}ms`,
            '--line': `${durations.summaryFadeMs}ms`,
          } as CSSProperties
        }
      >
        <div className={css.glow} />
        {review && <Header review={review} />}
        {phase === RevealPhase.REVEAL && (
          <>
            <DriftingTitles titles={chooseTitles(filmItems)} cycle={durations.cycleMs} />
            <Caption isShown={loading} text={loadingText || '正在回顾这一周'} />
          </>
        )}
        {phase >= RevealPhase.STATS && (
          <RollingCounters counters={counters} durations={durations} isAside={phase >= RevealPhase.SUMMARY} />
        )}
        {hasWords && (
          <Summary
            summary={review.summary}
            isLeaving={phase === RevealPhase.HIGHLIGHTS}
            fade={durations.summaryFadeMs}
            onContinue={() => timeline.showHighlights()}
          />
        )}
        {hasWords && phase === RevealPhase.HIGHLIGHTS && (
          <Highlights
            lines={review.highlights}
            durations={durations}
            onShare={onShare && (() => timeline.share(onClose, onShare))}
            onClose={close}
          />
        )}
        <PressableOpacity
          className={`small ${css.close}`}
          aria-label="关闭"
          style={{ opacity: 0.5 }}
          onPress={close}
        >
          <IconFont name="icon_error" size={14} />
        </PressableOpacity>
      </div>
    </ZRNModal>
  );
});

const Header = ({ review }: { review: ReviewItem }) => (
  <header className={css.header}>
    <b>{getWeekTitle(dayWithin(review), false).title}</b>
    <small>
      {getMonthsFromWeekOfStart(review.startDate)
        .map((day) => format(day, 'MM.dd'))
        .join(' ~ ')}
    </small>
  </header>
);

/**
 * Decoration only, so it is hidden from screen readers. `count` is the length of the list, which
 * spreads the titles evenly over the cycle: four of them start at 0, 0.25, 0.5 and 0.75 of the
 * way.
 */
const DriftingTitles = ({ titles, cycle }: { titles: readonly string[]; cycle: number }) => (
  <div className={css.titles} aria-hidden>
    {titles.map((title, index) => (
      // The place decides the way.
      // oxlint-disable-next-line react/no-array-index-key
      <DriftingTitle key={index} title={title} index={index} count={titles.length} cycle={cycle} />
    ))}
  </div>
);

interface DriftingTitleProps {
  title: string;
  index: number;
  count: number;
  cycle: number;
}

/**
 * The browser runs the whole drift from one `Element.animate` call, so React has nothing to draw
 * while the titles move.
 */
function DriftingTitle({ title, index, count, cycle }: DriftingTitleProps) {
  const element = useRef<HTMLSpanElement>(null);
  const { width, height } = useWindowSize();
  // Counts UTF-16 units, so an emoji may count as two. `driftOf` multiplies this by the font size
  // to estimate the width: 14 characters at 13 px make 182 px.
  const characters = title.length;
  // A layout effect runs before the browser paints, so no title is seen at its place in the layout
  // first. A new window size starts the drift again with new frames.
  useLayoutEffect(() => {
    // An offset of 0.25 in a cycle of 7200 ms becomes a delay of -1800 ms: a quarter of the way is
    // already done at the start.
    const { frames, offset } = driftOf({ index, count, characters, width, height });
    // Begun before, not by `iterationStart`: with that, Safari lets all titles start in one place.
    const timing = { duration: cycle, iterations: Infinity, delay: -offset * cycle };
    const animation = element.current!.animate(frames, timing);
    // The animation never ends by itself. Without this, each resize would leave another one
    // running on the same element.
    return () => animation.cancel();
  }, [index, count, characters, width, height, cycle]);
  // `driftOf` uses the same `titleSize` to keep the text within the window, so the two must not
  // differ.
  return (
    <span ref={element} style={{ fontSize: titleSize(index) }}>
      {title}
    </span>
  );
}

/** Keeps its last text while it goes. Nothing was awaited, nothing is said. */
function Caption({ isShown, text }: { isShown: boolean; text: string }) {
  const [lastText, setLastText] = useState<string | null>(null);
  // Setting state while rendering makes React render again at once with the new text. The
  // comparison ends that after one round, and a hidden caption keeps what it said.
  if (isShown && text !== lastText) setLastText(text);
  if (lastText === null) return null;
  return (
    <p className={css.caption} data-shown={isShown} role="status" aria-hidden={!isShown}>
      <span key={lastText}>{lastText}</span>
    </p>
  );
}

/** Milliseconds after the summary's first line. */
const BODY_AFTER = 300;
/**
 * Also delays the button below whenever there is a body, even if there is no closing line.
 */
const CLOSING_AFTER = 720;

interface SummaryProps {
  summary: ReviewItem['summary'];
  /**
   * True in the highlights phase. The summary is then inert, so its button cannot be pressed again
   * while it goes.
   */
  isLeaving: boolean;
  /** Milliseconds for each line. */
  fade: number;
  onContinue: () => void;
}

function Summary({ summary: { opening, body, closing }, isLeaving, fade, onContinue }: SummaryProps) {
  // With a fade of 900 ms the button comes after 1820 ms if there is a body, and after 1100 ms if
  // there is none.
  const buttonAfter = 200 + fade + (body ? CLOSING_AFTER : 0);
  // Opening and closing are shown only together with a body. Without one the button stands alone,
  // and the highlights can still be reached.
  return (
    <div className={css.words} data-leaving={isLeaving} inert={isLeaving}>
      {body && (
        <div className={`scroller ${css.summary}`}>
          <div>
            {opening && <h2>{opening}</h2>}
            <p style={after(BODY_AFTER)}>{body}</p>
            {closing && <strong style={after(CLOSING_AFTER)}>{closing}</strong>}
          </div>
        </div>
      )}
      <PressableOpacity className={css.continue} style={after(buttonAfter)} onPress={onContinue}>
        继续 ›
      </PressableOpacity>
    </div>
  );
}

interface HighlightsProps {
  lines: readonly string[];
  durations: RevealDurations;
  onShare: (() => void) | undefined;
  onClose: () => void;
}

/**
 * The lines come one after another and the buttons after them. With three lines these start at
 * 700, 900 and 1100 ms and the buttons at 1600; with no lines the buttons start at 1000.
 */
function Highlights({ lines, durations, onShare, onClose }: HighlightsProps) {
  const { chipFirstDelayMs, chipStaggerMs } = durations;
  const afterLine = (index: number) => after(chipFirstDelayMs + index * chipStaggerMs);
  return (
    <div className={css.words}>
      <section className={`scroller ${css.highlights}`}>
        <h2>这一周的高光</h2>
        <ul>
          {lines.map((line, index) => (
            // Two may say the same.
            // oxlint-disable-next-line react/no-array-index-key
            <li key={index} style={afterLine(index)}>
              {line}
            </li>
          ))}
        </ul>
      </section>
      <div className={css.actions} style={after(chipFirstDelayMs + lines.length * chipStaggerMs + 300)}>
        {onShare && <ZButton title="分享这一周" style={{ width: '100%', margin: 0 }} onPress={onShare} />}
        <PressableOpacity className={css.done} onPress={onClose}>
          关闭
        </PressableOpacity>
      </div>
    </div>
  );
}
