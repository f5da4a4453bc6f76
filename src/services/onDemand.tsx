// Screens whose code is fetched when they first open.
import { lazy, type ComponentType } from 'react';
import { AppLogger } from '#core/diagnostics/Logger.ts';
import { NavBar } from './NavBar.tsx';
import css from './onDemand.module.css';

/** `onDemand(async () => (await import('#login/LoginPage.tsx')).LoginPage)` */
export const onDemand = <Props extends object>(load: () => Promise<ComponentType<Props>>) =>
  lazy(async () => {
    try {
      return { default: await load() };
    } catch (error) {
      AppLogger.error('页面代码加载失败', error);
      return { default: NotLoaded };
    }
  });

/** The browser remembers a failed file, so only a fresh start asks for it again. */
const NotLoaded = () => (
  <div className={css.page}>
    <NavBar />
    <div className={css.notice}>
      <button type="button" onClick={() => location.reload()}>
        页面加载失败，点击重新打开应用
      </button>
    </div>
  </div>
);
