// The tabs of a list's pages: a row of pills that keeps the chosen one in the middle, as far as it can.
import { useLayoutEffect, useRef, type CSSProperties } from 'react';
import { PressableOpacity } from '#ui/controls/PressableOpacity.tsx';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { ADD_BUTTON, type SubListRoute } from './subListRoutes.ts';
import css from './SubListTabBar.module.css';

interface SubListTabBarProps {
  navigationState: { index: number; routes: readonly SubListRoute[] };
  jumpTo: (key: string) => void;
  /** The last tab chooses no page. */
  onPressAdd: () => void;
  className?: string;
  style?: CSSProperties;
}

export function SubListTabBar({
  navigationState,
  jumpTo,
  onPressAdd,
  className = '',
  style,
}: SubListTabBarProps) {
  const { index, routes } = navigationState;
  const bar = useRef<HTMLDivElement>(null);
  // Runs at mount and whenever index changes, after React has put the tabs in place and before the
  // browser paints. A render that leaves index alone scrolls nothing.
  useLayoutEffect(() => {
    const { clientWidth, children } = bar.current!;
    // The place in routes is taken as the place among the bar's children. So each tab has to
    // render exactly one element, and nothing else may stand before them in the bar.
    const { offsetLeft, offsetWidth } = children[index] as HTMLElement;
    // With offsets counted from the bar's edge, a tab at 400, 60 wide, in a bar of 300 gives 400 +
    // (60 - 300) / 2 = 280, which puts its centre at 150. A tab at 10 gives -110, which the
    // browser takes as 0.
    bar.current!.scrollTo({ left: offsetLeft + (offsetWidth - clientWidth) / 2, behavior: 'smooth' });
  }, [index]);
  return (
    <div ref={bar} className={`${css.bar} ${className}`} style={style} role="tablist">
      {routes.map(({ key, title }, place) => (
        <TabBarItem
          key={key}
          title={title}
          isAdd={key === ADD_BUTTON}
          isFocused={place === index}
          onPress={() => (key === ADD_BUTTON ? onPressAdd() : jumpTo(key))}
        />
      ))}
    </div>
  );
}

interface TabBarItemProps {
  title: string;
  /**
   * The add tab's title is its key, so an icon and a spoken label take its place.
   */
  isAdd: boolean;
  isFocused: boolean;
  onPress: () => void;
}

const TabBarItem = ({ title, isAdd, isFocused, onPress }: TabBarItemProps) => (
  <PressableOpacity
    className={`small ${css.tab}`}
    role="tab"
    aria-selected={isFocused}
    aria-label={isAdd ? '添加分类' : undefined}
    data-add={isAdd}
    onPress={onPress}
  >
    {isAdd ? <IconFont name="icon_add" size={14} /> : title}
  </PressableOpacity>
);
