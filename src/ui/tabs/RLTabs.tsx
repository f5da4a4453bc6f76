// Pages side by side under a bar of tabs, turned by finger or by a press on a tab. A page is built when it is first shown.
import { Children, isValidElement, useState, type ReactElement, type ReactNode } from 'react';
import { PagerMotion } from '#platform/screen/pagers/PagerMotion.ts';
import { TabPager } from '#platform/screen/pagers/TabPager.tsx';
import css from './RLTabs.module.css';
import { TabBar, type RenderTab, type TabBarProps } from './TabBar.tsx';

interface RLTabProps {
  title: string;
  renderTab?: RenderTab;
  children?: ReactNode;
}

/** One page with the label of its tab. */
export const RLTab = ({ children }: RLTabProps) => children;

interface RLTabsProps {
  /** `RLTab` elements; empty ones are left out. */
  children: ReactNode;
  /** No turning by finger. */
  locked?: boolean;
  /** Told of each press, also on the tab in front, and of each turn by finger once the pages rest. */
  onChangeTab?: (change: { i: number; from: number }) => void;
  /** The pages have come to rest on another tab: what costs time may begin. */
  onRest?: (i: number) => void;
  renderTabBar?: (props: TabBarProps) => ReactNode;
}

export function RLTabs(props: RLTabsProps) {
  const { onChangeTab, onRest, renderTabBar } = props;
  const tabs = Children.toArray(props.children).filter(isTab);
  const [chosen, setChosen] = useState(0);
  // A tab that has gone may have been the last one, and in front. When it comes back, nobody has chosen it.
  const activeTab = Math.max(0, Math.min(chosen, tabs.length - 1));
  if (chosen !== activeTab) setChosen(activeTab);
  const [motion] = useState(() => new PagerMotion(activeTab));

  const change = (i: number) => {
    onChangeTab?.({ i, from: activeTab });
    setChosen(i);
  };
  const press = (i: number) => {
    change(i);
    // Also to the tab in front: a finger may just have sent the pages on to another one.
    void motion.turnTo(i).then((end) => end === 'finished' && onRest?.(i));
  };

  const barProps: TabBarProps = {
    tabs: tabs.map(({ props: { title, renderTab } }, index) => ({ index, title, renderTab })),
    activeTab,
    onPressTabButton: press,
    scrollXRatio: motion.position,
  };
  return (
    <div className={css.tabs}>
      {renderTabBar ? renderTabBar(barProps) : tabs.length > 0 && <TabBar {...barProps} />}
      <div className={css.pages}>
        {tabs.length > 0 && (
          <TabPager
            pageKeys={pageKeys(tabs)}
            renderPage={(page) => tabs[page]}
            index={activeTab}
            onIndexChange={(i) => {
              change(i);
              onRest?.(i);
            }}
            isLocked={props.locked}
            motion={motion}
          />
        )}
      </div>
    </div>
  );
}

const isTab = (child: ReactNode): child is ReactElement<RLTabProps> => isValidElement(child);

/** The elements' own keys, told apart where two are the same. */
function pageKeys(tabs: readonly ReactElement[]): string[] {
  const keys = tabs.map(({ key }) => String(key));
  return keys.map((key, index) => `${key}/${keys.slice(0, index).filter((other) => other === key).length}`);
}
