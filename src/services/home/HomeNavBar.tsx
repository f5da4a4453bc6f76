// The top bar of the home tab's pages: the drawer's button, a centred title, and room for one control.
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { HomeDrawerType } from '#core/constants.ts';
import { formatTime, formatWeekDay } from '#core/dates/dateText.ts';
import { TaskCategory } from '#core/schema/TaskCategory.ts';
import { useObserved } from '#core/screen/useObserved.ts';
import { useObject } from '#platform/objectdb/useDatabase.ts';
import { NavBar } from '#services/NavBar.tsx';
import { useTodayUpdateContext } from '#services/useTodayUpdateContext.ts';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { useAuxPaneVisible, useDrawerContext } from './DrawerStore.ts';
import css from './HomeNavBar.module.css';
import { UnreadDot } from './UnreadDot.tsx';

interface HomeNavBarProps {
  /** In place of the title of the drawer's page. */
  renderTitleView?: () => ReactNode;
  renderRightView?: () => ReactNode;
}

export const HomeNavBar = ({
  renderTitleView = () => <DrawerPageTitle />,
  renderRightView = () => <span className="icon-button" />,
}: HomeNavBarProps) => (
  <NavBar
    style={{ background: 'none' }}
    renderLeftView={() => <DrawerControlButton />}
    renderTitleView={renderTitleView}
    renderRightView={renderRightView}
  />
);

function DrawerPageTitle() {
  const title = useDrawerType();
  return title && <h1 className={css.title}>{title}</h1>;
}

/** Opens and closes the drawer. Beside the sidebar only its room is left. */
const DrawerControlButton = observer(function DrawerControlButton() {
  const drawer = useDrawerContext();
  if (useAuxPaneVisible()) return <span className="icon-button" />;
  return (
    <button
      type="button"
      className="icon-button flush"
      aria-label="打开侧栏"
      onClick={() => drawer.setShowDrawer(!drawer.showDrawer)}
    >
      <IconFont name="icon_list" size={18} />
      <UnreadDot right={3} />
    </button>
  );
});

const TITLES: Partial<Record<HomeDrawerType, string>> = {
  [HomeDrawerType.collection]: '收集箱',
  [HomeDrawerType.anniversary]: '纪念日',
  [HomeDrawerType.diary]: '日记',
};

/** Empty where the page brings its own title. */
function useDrawerType(): string {
  const drawer = useDrawerContext();
  const { type } = useObserved(() => drawer.drawerType);
  const list = useObject(TaskCategory, drawer.listId ?? '');
  useTodayUpdateContext();

  if (type === HomeDrawerType.today) return describeToday();
  return TITLES[type] ?? list?.title ?? '';
}

/** "周五 · 03月07日" */
function describeToday(): string {
  const today = new Date();
  return `${formatWeekDay(today.getDay())} · ${formatTime(today, true)}`;
}
