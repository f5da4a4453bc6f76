// The top bar of the home tab's pages: the drawer's button, a centred title, and room for one control.
import type { ReactNode } from 'react';
import { useSafeAreaStore } from '#core/useSafeAreaStore.ts';
import { DrawerControlButton } from '#shell/services/DrawerControlButton.tsx';
import { useDrawerType } from '#shell/services/useDrawerType.ts';
import css from './HomeNavBar.module.css';

interface HomeNavBarProps {
  /** In place of the title of the drawer's page. */
  renderTitleView?: () => ReactNode;
  renderRightView?: () => ReactNode;
}

export function HomeNavBar({ renderTitleView, renderRightView }: HomeNavBarProps) {
  const insetTop = useSafeAreaStore(({ top }) => top);
  return (
    <header style={{ paddingTop: insetTop }}>
      <div className={css.bar}>
        <DrawerControlButton />
        {renderTitleView ? renderTitleView() : <DrawerPageTitle />}
        {renderRightView ? renderRightView() : <div className={css.balance} />}
      </div>
    </header>
  );
}

const DrawerPageTitle = () => <h1 className={css.title}>{useDrawerType()}</h1>;
