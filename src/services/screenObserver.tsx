// Makes a page of a body: with a store that lives as long as the page, a top bar, and the system's edges left free.
import { observer } from 'mobx-react-lite';
import { useState, type ComponentType, type ReactNode } from 'react';
import { Api } from '#core/api/Api.ts';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { useDatabase } from '#platform/objectdb/useDatabase.ts';
import type { PageContext } from './BaseStore.ts';
import { NavBar, type NavBarProps } from './NavBar.tsx';
import css from './screenObserver.module.css';
import { useUser } from './useStores.ts';

interface PageOptions {
  /** Keeps the bottom inset free. */
  showSafeBottom?: boolean;
  /** The top bar shows when it has a title. */
  navProps?: NavBarProps;
  /** Lets the wallpaper through, as the tabs do. */
  isRoot?: boolean;
}

/** `renderPage` draws the body; it renders again when an observable changes that it reads, and may use hooks. */
export function screenObserver<Store extends object, Props extends object>(
  StoreClass: new (context: PageContext) => Store,
  renderPage: (props: Props & { pageStore: Store; api: Api }) => ReactNode,
  options: PageOptions = { showSafeBottom: true },
): ComponentType<Props> {
  const api = new Api();
  const { showSafeBottom, navProps, isRoot } = options;

  return observer(function Screen(props: Props) {
    const user = useUser();
    const database = useDatabase();
    const [pageStore] = useState(() => new StoreClass({ api, user, realm: database }));
    const insetBottom = useSafeAreaStore(({ bottom }) => bottom);
    return (
      <div
        className={css.page}
        data-root={isRoot}
        style={{ paddingBottom: showSafeBottom ? insetBottom : 0 }}
      >
        {navProps?.title !== undefined && <NavBar {...navProps} />}
        <div className={css.body}>{renderPage({ ...props, pageStore, api })}</div>
      </div>
    );
  });
}
