// A switch between two or three pages, centred above them. A lone page needs none.
import { PressableOpacity } from '#ui/controls/PressableOpacity.tsx';
import css from './SegmentTabBar.module.css';
import type { RenderTab, TabBarProps } from './TabBar.tsx';

interface SegmentTabBarProps extends Pick<TabBarProps, 'tabs' | 'activeTab' | 'onPressTabButton'> {
  /** Draws all labels; it goes before what a tab brings along. */
  renderTab?: RenderTab;
}

export function SegmentTabBar({ tabs, activeTab, onPressTabButton, renderTab }: SegmentTabBarProps) {
  if (tabs.length < 2) return null;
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
            {(renderTab ?? tab.renderTab)?.(tab, activeTab) ?? tab.title}
          </PressableOpacity>
        ))}
      </div>
    </div>
  );
}
