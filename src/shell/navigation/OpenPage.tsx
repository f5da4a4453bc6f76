// Stands where a page is still to be built, and says so.
import type { ReactNode } from 'react';
import { NavBar } from '#shell/services/NavBar.tsx';
import css from './OpenPage.module.css';
import { OPEN_ROUTES, type OpenRoute } from './openRoutes.ts';

export const OpenPage = ({ route }: { route: { name: string } }) => (
  <div className={css.page}>
    <NavBar title={OPEN_ROUTES[route.name as OpenRoute]} />
    <NotYetBuilt />
  </div>
);

/** The same for a part of a page. */
export const NotYetBuilt = ({ children = '这里的功能正在开发中，敬请期待' }: { children?: ReactNode }) => (
  <p className={css.notice}>{children}</p>
);
