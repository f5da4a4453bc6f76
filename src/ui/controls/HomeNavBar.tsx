// The top bar of the home tab's pages: the drawer's button, a centred title, and room for one control.
import type { ReactNode } from 'react';
import { DrawerControlButton } from '#shell/services/DrawerControlButton.tsx';
import { NavBar } from '#shell/services/NavBar.tsx';
import { useDrawerType } from '#shell/services/useDrawerType.ts';
import css from './HomeNavBar.module.css';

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
