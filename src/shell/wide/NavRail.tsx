// The tab bar of a wide window, at the left edge: a column of icons, or a whole sidebar where there is room for one.
import { observer } from 'mobx-react-lite';
import { useSafeAreaStore } from '#core/useSafeAreaStore.ts';
import { useAuxPaneVisible } from '#shell/services/home/DrawerStore.ts';
import type { MainTabs } from '#shell/services/tabPresses.ts';
import { NAV_RAIL_WIDTH, WIDE_SIDEBAR_WIDTH } from '#ui/controls/layoutWidths.ts';
import { IconRail } from './IconRail.tsx';
import css from './NavRail.module.css';
import { WideSidebar } from './WideSidebar.tsx';

/** Layout pixels between the panel and the edges of the window. */
const GAP = 10;

export const NavRail = observer(function NavRail(tabs: MainTabs) {
  const hasRoom = useAuxPaneVisible();
  const top = useSafeAreaStore((store) => store.top);
  const bottom = useSafeAreaStore((store) => store.bottom);
  const left = useSafeAreaStore((store) => store.left);
  return (
    <div
      className={css.column}
      style={{
        // A phone on its side has a left inset, and the icons no room to spare for it
        width: hasRoom ? WIDE_SIDEBAR_WIDTH : NAV_RAIL_WIDTH + left,
        padding: `${top + GAP}px ${GAP}px ${bottom + GAP}px ${left + GAP}px`,
      }}
    >
      <div className={css.panel}>{hasRoom ? <WideSidebar {...tabs} /> : <IconRail {...tabs} />}</div>
    </div>
  );
});
