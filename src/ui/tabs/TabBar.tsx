// The bar of a tab view that brings none of its own: a row of labels with a mark that moves along with the pages.
import { useEffectEvent, useLayoutEffect, useRef, type CSSProperties, type ReactNode } from 'react';
import type { AnimatedValue } from '#platform/screen/motion/AnimatedValue.ts';
import { PressableOpacity } from '#ui/controls/PressableOpacity.tsx';
import { followPages } from './followPages.ts';
import css from './TabBar.module.css';

/** They differ in the room after the last tab. */
export const TabBarType = { L11_1_1: 0, L11_1_2: 1 } as const;
export type TabBarType = (typeof TabBarType)[keyof typeof TabBarType];

export type RenderTab = (tab: TabDescriptor, activeTab: number) => ReactNode;

interface TabDescriptor {
  /** The place among the tabs, from 0. */
  index: number;
  title: string;
  /** Draws the label in place of the plain title. */
  renderTab?: RenderTab;
}

/** What a tab view hands to whatever draws its bar. */
export interface TabBarProps {
  tabs: readonly TabDescriptor[];
  activeTab: number;
  onPressTabButton: (index: number) => void;
  /** The position of the pages, in pages; it changes with every frame of a turn. */
  scrollXRatio: AnimatedValue;
}

interface Props extends TabBarProps {
  type?: TabBarType;
  activeTextColor?: string;
  underlineStyle?: CSSProperties;
  renderTab?: RenderTab;
}

export function TabBar({ tabs, activeTab, scrollXRatio, type = TabBarType.L11_1_1, ...props }: Props) {
  const { activeTextColor = 'var(--title)' } = props;
  const bar = useRef<HTMLDivElement>(null);
  const row = useRef<HTMLDivElement>(null);
  const underline = useRef<HTMLDivElement>(null);

  const follow = useEffectEvent(() => {
    const labels = [...row.current!.querySelectorAll<HTMLElement>('[role="tab"]')];
    const frames = labels.map(({ offsetLeft, offsetWidth }) => ({ left: offsetLeft, width: offsetWidth }));
    const ratio = scrollXRatio.get();
    const { underline: left, scroll } = followPages(
      ratio,
      frames,
      bar.current!.clientWidth,
      underline.current!.offsetWidth,
    );
    underline.current!.style.transform = `translateX(${left}px)`;
    const isAtLast = ratio >= tabs.length - 1;
    bar.current!.scrollTo(
      isAtLast ? { left: bar.current!.scrollWidth, behavior: 'smooth' } : { left: scroll },
    );
  });
  useLayoutEffect(() => {
    const observer = new ResizeObserver(() => follow());
    observer.observe(bar.current!);
    observer.observe(row.current!);
    const endFollowing = scrollXRatio.subscribe(() => follow());
    return () => {
      observer.disconnect();
      endFollowing();
    };
  }, [scrollXRatio]);

  return (
    <div ref={bar} className={css.bar}>
      <div ref={row} className={css.row} data-room-after={type !== TabBarType.L11_1_2} role="tablist">
        {tabs.map((tab, position) => {
          const isActive = position === activeTab;
          return (
            <PressableOpacity
              key={tab.index}
              className={`flush ${css.tab}`}
              style={{ color: isActive ? activeTextColor : 'var(--sub-title)' }}
              activeOpacity={0.2}
              role="tab"
              aria-selected={isActive}
              onPress={() => props.onPressTabButton(tab.index)}
            >
              {(props.renderTab ?? tab.renderTab)?.(tab, activeTab) ?? tab.title}
            </PressableOpacity>
          );
        })}
        <div ref={underline} className={css.underline} style={props.underlineStyle} />
      </div>
    </div>
  );
}
