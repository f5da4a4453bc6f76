// A page of the maker's site within the app.
import { NavBar } from '#services/NavBar.tsx';
import type { RootRoutes } from '#services/RootRoutes.ts';
import { useStores } from '#services/useStores.ts';
import css from './CommonWebPage.module.css';

export function CommonWebPage({ route }: { route: { params: RootRoutes['CommonWebPage'] } }) {
  const { title, url } = route.params;
  const { themefull } = useStores();
  // A page can't see the theme of the app around it; one that doesn't know the fragment ignores it.
  const address = `${url}#${themefull.isDark ? 'dark' : 'light'}`;
  return (
    <div className={css.page}>
      <NavBar title={title} style={{ background: 'var(--card)' }} />
      <iframe className={css.web} src={address} title={title} sandbox="" />
    </div>
  );
}
