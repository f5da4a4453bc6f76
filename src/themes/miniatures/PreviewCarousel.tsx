// Miniature screens side by side, turned by finger: one in the middle, a strip of its neighbours at the edges.
import { type ReactNode, useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import { MARGIN_16 } from '#core/constants.ts';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { PagerMotion } from '#platform/screen/pagers/PagerMotion.ts';
import { usePagerPan } from '#platform/screen/pagers/usePagerPan.ts';
import { useThemePickerContext } from '#themes/edited/CustomThemeContainer.tsx';
import { usePaneSize } from '#ui/controls/PaneSizeProvider.tsx';
import { MiniFrame, type MiniLayout, type MiniScreenProps } from './MiniFrame.tsx';
import { MiniHome } from './MiniHome.tsx';
import { MiniMine } from './MiniMine.tsx';
import { MiniMonth } from './MiniMonth.tsx';
import { MiniModal, MiniModalSeparator } from './MiniSheets.tsx';
import { MiniWeek } from './MiniWeek.tsx';
import css from './PreviewCarousel.module.css';

/** Each shows other colours of a theme. */
export const PreviewType = {
  home: 0,
  week: 1,
  month: 2,
  mine: 3,
  modal: 4,
  separator: 5,
  tips: 6,
  detail: 7,
} as const;
export type PreviewType = (typeof PreviewType)[keyof typeof PreviewType];

const SCREENS: Readonly<Record<PreviewType, (scale: number, layout: MiniLayout) => ReactNode>> = {
  [PreviewType.home]: (scale, layout) => <MiniHome scale={scale} layout={layout} />,
  [PreviewType.week]: (scale, layout) => <MiniWeek scale={scale} layout={layout} />,
  [PreviewType.month]: (scale, layout) => <MiniMonth scale={scale} layout={layout} />,
  [PreviewType.mine]: (scale, layout) => <MiniMine scale={scale} layout={layout} />,
  [PreviewType.modal]: (scale) => <MiniModal scale={scale} />,
  [PreviewType.separator]: (scale) => <MiniModalSeparator scale={scale} />,
  [PreviewType.tips]: (scale) => <MiniHome scale={scale} showSlide />,
  [PreviewType.detail]: (scale) => <MiniTaskDetail scale={scale} />,
};

/** How much smaller the neighbours are. */
const SHRINKING = 0.05;

interface PreviewCarouselProps {
  data: readonly PreviewType[];
  /** Of the pane's size. */
  scale: number;
  /** Which one stands in the middle at first. */
  defaultIndex?: number;
  /** After the last comes the first; for three and more. */
  loop?: boolean;
  /** Called as soon as another one is nearest to the middle. */
  onIndexChange?: (index: number) => void;
  /** The tabs as in a wide window. */
  padHome?: boolean;
}

export function PreviewCarousel({
  data,
  scale,
  defaultIndex = 1,
  loop = true,
  onIndexChange,
  padHome = false,
}: PreviewCarouselProps) {
  const { width, height } = usePaneSize();
  const view = useRef<HTMLDivElement>(null);
  const [motion] = useState(() => new PagerMotion(defaultIndex));
  const count = data.length;
  /** Layout pixels from one to the next. */
  const step = width * scale + MARGIN_16;

  const reported = useRef(defaultIndex);
  const report = useEffectEvent((position: number) => {
    const index = wrap(Math.round(position), count);
    if (index === reported.current) return;
    reported.current = index;
    onIndexChange?.(index);
  });

  useLayoutEffect(() => {
    if (!loop) motion.setEnds(0, count - 1);
    const pages = [...view.current!.children] as HTMLElement[];
    const draw = (position: number) => {
      for (const [index, { style }] of pages.entries()) {
        const away = index - position;
        // In a ring each page stands on the side that is nearer.
        const distance = loop ? wrap(away + count / 2, count) - count / 2 : away;
        const size = 1 - SHRINKING * Math.min(1, Math.abs(distance));
        style.transform = `translate3d(${distance * step}px, 0, 0) scale(${size})`;
        // One that is out of sight takes no part in a change of colours.
        style.contentVisibility = Math.abs(distance) * step < (width * (1 + scale)) / 2 ? '' : 'hidden';
      }
    };
    const follow = (position: number) => {
      draw(position);
      report(position);
    };
    draw(motion.position.get());
    return motion.position.subscribe(follow);
  }, [motion, loop, count, step, width, scale]);

  const { colors } = useThemePickerContext();
  useLayoutEffect(() => {
    const pages = [...view.current!.children] as HTMLElement[];
    return colors.takeTurns(pages, () => pages[wrap(Math.round(motion.position.get()), count)]!);
  }, [colors, motion, count]);

  usePagerPan(view, motion, { pageWidth: () => step });

  return (
    <div ref={view} className={css.carousel} style={{ height: height * scale }}>
      {data.map((type, index) => (
        // A screen may stand there twice.
        // oxlint-disable-next-line react/no-array-index-key
        <div key={index} className={css.page}>
          {SCREENS[type](scale, padHome ? 'pad' : 'phone')}
        </div>
      ))}
    </div>
  );
}

const wrap = (value: number, end: number): number => ((value % end) + end) % end;

/** A task's page, which shows no wallpaper. */
const MiniTaskDetail = (frame: Omit<MiniScreenProps, 'layout'>) => (
  <MiniFrame {...frame} isPlain>
    <div className={css.title} style={{ marginTop: useSafeAreaStore(({ top }) => top) }}>
      任务详情
    </div>
    <div className={css.block} />
    <div className={css.block} />
    <div className={css.block} />
    <div className={`${css.block} ${css.high}`} />
    <div className={css.block} />
  </MiniFrame>
);
