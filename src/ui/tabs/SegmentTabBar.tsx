// A switch between two or three pages, centred above them. A lone page needs none.
import { PressableOpacity } from '#ui/controls/PressableOpacity.tsx';
import css from './SegmentTabBar.module.css';
import type { TabBarProps } from './TabBar.tsx';

type SegmentTabBarProps = Pick<TabBarProps, 'tabs' | 'activeTab' | 'onPressTabButton'>;

/**
 * `scrollXRatio` is not taken, so the selected segment changes with `activeTab` and doesn't move
 * along during a turn.
 */
export function SegmentTabBar({ tabs, activeTab, onPressTabButton }: SegmentTabBarProps) {
  // An empty list draws nothing either.
  if (tabs.length < 2) return null;
  // A `renderTab` that gives null or undefined falls back to the title; an empty string or false
  // is kept and leaves the segment blank.
  return (
    <div className={css.bar}>
      <div className={css.track} role="tablist">
        {tabs.map((tab, position) => (
          <PressableOpacity
            key={tab.index}
            className={`small ${css.segment}`}
            role="tab"
            aria-selected={position === activeTab}
            onPress={() => onPressTabButton(tab.index)}
          >
            {tab.renderTab?.(tab, activeTab) ?? tab.title}
          </PressableOpacity>
        ))}
      </div>
    </div>
  );
}
