// Stands where a page is still to be built, and says so.
import type { ReactNode } from 'react';
import { NavBar } from '#shell/services/NavBar.tsx';
import css from '#shell/services/onDemand.module.css';
import { UNBUILT_ROUTES, type UnbuiltRoute } from './unbuiltRoutes.ts';

export const UnbuiltPage = ({ route }: { route: { name: string } }) => (
  <div className={css.page}>
    <NavBar title={UNBUILT_ROUTES[route.name as UnbuiltRoute]} />
    <NotYetBuilt />
  </div>
);

/** The same for a part of a page. */
export const NotYetBuilt = ({ children = '这里的功能正在开发中，敬请期待' }: { children?: ReactNode }) => (
  <p className={css.notice}>{children}</p>
);
