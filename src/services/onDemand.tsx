// Screens whose code is fetched when they first open.
import { type ComponentType, lazy, Suspense } from 'react';
import { AppLogger } from '#core/diagnostics/Logger.ts';
import { LoadingView } from '#ui/overlays/Loading.tsx';
import { NavBar } from './NavBar.tsx';
import css from './onDemand.module.css';

/** `onDemand(async () => (await import('#login/LoginPage.tsx')).LoginPage)` */
export function onDemand<Props extends object>(load: () => Promise<ComponentType<Props>>) {
  const Screen = lazy(async () => {
    try {
      return { default: await load() };
    } catch (error) {
      AppLogger.error('页面代码加载失败', error);
      return { default: NotLoaded };
    }
  });
  // What stands around the screen stays as it is.
  return (props: Props) => (
    <Suspense fallback={<StillLoading />}>
      <Screen {...props} />
    </Suspense>
  );
}

const StillLoading = () => (
  <div className={`${css.page} ${css.late}`}>
    <NavBar />
    <div className={css.notice}>
      <LoadingView />
    </div>
  </div>
);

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
