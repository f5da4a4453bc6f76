// Reads the code with which a browser asks to be signed in.
import { useEffect, useState } from 'react';
import { QrScannerStore } from '#account/webLogin/QrScannerStore.ts';
import { H5_WEB_APP } from '#core/settings.ts';
import type { ScreenProps } from '#platform/screen/navigation/ScreenTable.ts';
import { BaseStore } from '#shell/services/BaseStore.ts';
import { NavBar } from '#shell/services/NavBar.tsx';
import type { RootRoutes } from '#shell/services/RootRoutes.ts';
import { screenObserver } from '#shell/services/screenObserver.tsx';
import { useStores } from '#shell/services/useStores.ts';
import { BackCamera } from './BackCamera.ts';
import { CameraView } from './CameraView.tsx';
import css from './QrScannerPage.module.css';

/**
 * The view is a hook, so the stores and the camera it makes live as long as the mounted page.
 */
export const QrScannerPage = screenObserver(BaseStore, useScannerView, {});

/**
 * The scanner store asks for the camera through `askForCamera`, and the camera object keeps what
 * came of it. So the page reads `permission` from the one, and `stream` and `isMissing` from the
 * other.
 */
function useScannerView({ navigation }: ScreenProps<RootRoutes, 'QrScannerPage'>) {
  const { dialogStore } = useStores();
  // Made once per mounted page. A new one on each render would put the opened camera out of reach
  // of the cleanup below.
  const [camera] = useState(() => new BackCamera());
  const [scanner] = useState(
    () =>
      new QrScannerStore({ askForCamera: () => camera.open(), dialogStore, leavePage: navigation.goBack }),
  );
  // Neither dependency changes while the page is mounted, so permission is asked for on arrival
  // and the camera is closed when the page goes.
  useEffect(() => {
    void scanner.requestPermission();
    return () => camera.close();
  }, [scanner, camera]);

  return (
    <div className={css.page}>
      {camera.stream && <CameraView stream={camera.stream} onRead={(text) => scanner.onRead(text)} />}
      <NavBar title="扫一扫" style={{ position: 'relative', zIndex: 1, background: 'none' }} />
      <div className={css.middle}>
        {camera.stream ? (
          <>
            <div className={css.frame} />
            <p>将网页版二维码放入框内，即可自动扫描</p>
          </>
        ) : (
          <Obstacle
            permission={scanner.permission}
            isMissing={camera.isMissing}
            onRetry={() => void scanner.requestPermission()}
          />
        )}
      </div>
      <footer className={css.footer}>
        <p>还没有打开网页版？</p>
        <p>请在电脑浏览器访问，再扫码登录</p>
        <button type="button" className={css.address} onClick={() => void scanner.copyAddress()}>
          <span>{H5_WEB_APP.replace(/^https?:\/\/|\/$/g, '')}</span>
          <b>复制</b>
        </button>
      </footer>
    </div>
  );
}

interface ObstacleProps {
  permission: QrScannerStore['permission'];
  isMissing: boolean;
  onRetry: () => void;
}

/**
 * Shows in place of the frame while there is no stream. The order of the checks counts: a request
 * under way hides what came of an earlier one. A missing camera gets no retry button, and whatever
 * is left counts as a lack of permission.
 */
function Obstacle({ permission, isMissing, onRetry }: ObstacleProps) {
  if (permission === 'checking') return <p>正在申请相机权限…</p>;
  if (isMissing) return <p>没有可用的相机，无法扫码</p>;
  return (
    <>
      <p>未获得相机权限，无法扫码</p>
      <p className={css.hint}>请在浏览器的网站设置中允许使用相机</p>
      <button type="button" className={css.retry} onClick={onRetry}>
        重新申请
      </button>
    </>
  );
}
