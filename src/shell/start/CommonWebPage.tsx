// A page of the maker's site within the app.
import { NavBar } from '#shell/services/NavBar.tsx';
import type { RootRoutes } from '#shell/services/RootRoutes.ts';
import css from './CommonWebPage.module.css';

/**
 * The title from the route serves twice, as the heading of the bar and as the frame's name for
 * screen readers; the caller chooses the address.
 */
export const CommonWebPage = ({ route }: { route: { params: RootRoutes['CommonWebPage'] } }) => (
  <div className={css.page}>
    <NavBar title={route.params.title} style={{ background: 'var(--card)' }} />
    <iframe className={css.web} src={route.params.url} title={route.params.title} sandbox="" />
  </div>
);
