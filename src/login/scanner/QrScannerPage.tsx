// Reads the code with which a browser asks to be signed in.
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { QrScannerStore } from '#account/webLogin/QrScannerStore.ts';
import { H5_WEB_APP } from '#core/settings.ts';
import { device } from '#platform/device/device.ts';
import type { ScreenProps } from '#platform/screen/navigation/ScreenTable.ts';
import { useIsFocusedNew } from '#platform/screen/navigation/useNavigation.ts';
import { useDarkScreen } from '#platform/screen/window/useDarkScreen.ts';
import { BaseStore } from '#services/BaseStore.ts';
import { NavBar } from '#services/NavBar.tsx';
import type { RootRoutes } from '#services/RootRoutes.ts';
import { screenObserver } from '#services/screenObserver.tsx';
import { useStores } from '#services/useStores.ts';
import { BackCamera } from './BackCamera.ts';
import { createQrReader } from './createQrReader.ts';
import css from './QrScannerPage.module.css';

/** Milliseconds between two looks of the camera, so that the phone stays cool. */
const PAUSE = 120;

/**
 * No title is given in the options; the view draws its own NavBar above the camera picture.
 */
export const QrScannerPage = screenObserver(BaseStore, useScannerView, {});

/**
 * The camera owns the stream, the scanner store owns the permission and what happens with a read
 * text, and this view joins them: the store asks through askForCamera, and CameraView hands texts
 * back.
 */
function useScannerView({ navigation }: ScreenProps<RootRoutes, 'QrScannerPage'>) {
  // Bound to focus and not to mounting, so the setting follows when another screen covers this
  // one.
  useDarkScreen(useIsFocusedNew());
  const { dialogStore } = useStores();
  // One camera for the life of the page. Its stream is observable, so the view moves from the
  // obstacle to the picture as soon as one is there.
  const [camera] = useState(() => new BackCamera());
  // The store sees the camera only as a function that resolves to whether it can be used.
  const [scanner] = useState(
    () =>
      new QrScannerStore({ askForCamera: () => camera.open(), dialogStore, leavePage: navigation.goBack }),
  );
  // Asks as soon as the page is mounted. The clean-up also covers a user who leaves while the
  // browser is still asking: close marks the camera as unwanted, and a stream that arrives later
  // is stopped at once.
  useEffect(() => {
    void scanner.requestPermission();
    return () => {
      scanner.close();
      camera.close();
    };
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

/**
 * The permission's type is taken from the store, so the two cannot drift apart.
 */
interface ObstacleProps {
  permission: QrScannerStore['permission'];
  isMissing: boolean;
  onRetry: () => void;
}

/**
 * The order of the cases matters: a running request hides any earlier result, and a missing camera
 * is told before a refusal, without a retry button.
 */
function Obstacle({ permission, isMissing, onRetry }: ObstacleProps) {
  // Absent where the device cannot open its settings. The user then gets a hint about the
  // browser's settings instead of a button.
  const { systemSettings } = device;
  if (permission === 'checking') return <p>正在申请相机权限…</p>;
  if (isMissing) return <p>没有可用的相机，无法扫码</p>;
  return (
    <>
      <p>未获得相机权限，无法扫码</p>
      {!systemSettings && <p className={css.hint}>请在浏览器的网站设置中允许使用相机</p>}
      <div className={css.ways}>
        <button type="button" onClick={onRetry}>
          重新申请
        </button>
        {systemSettings && (
          <button type="button" onClick={() => void systemSettings.openApp()}>
            去设置
          </button>
        )}
      </div>
    </>
  );
}

/**
 * The stream stays the property of the page: this component shows it but does not stop its tracks.
 */
interface CameraViewProps {
  stream: MediaStream;
  /** Called again and again while the code is in sight. */
  onRead: (text: string) => void;
}

/** Shows what the camera sees, and reports the text of every QR code in it. */
function CameraView({ stream, onRead }: CameraViewProps) {
  const video = useRef<HTMLVideoElement>(null);
  // The page passes a new arrow function on each render. Through the effect event the loop calls
  // the latest one without being a reason to start the effect again.
  const report = useEffectEvent(onRead);

  // Runs once for each stream. Looks never overlap, as the next is scheduled only when the last
  // has finished: a read of 80 ms and the pause of 120 ms make about 200 ms from one look to the
  // next.
  useEffect(() => {
    const frame = video.current!;
    frame.srcObject = stream;
    let timer: ReturnType<typeof setTimeout>;
    // Needed beside the timer: during an awaited read there is no pending timer to clear, so only
    // this flag can end the loop.
    let isWatching = true;
    const watch = async () => {
      // The reader is made once and reused for all looks, since making it may mean fetching a
      // library.
      const read = await createQrReader();
      const look = async () => {
        // Before the first picture has arrived there is nothing to read; the look counts as empty
        // and the loop goes on.
        const text = frame.readyState >= frame.HAVE_CURRENT_DATA ? await read(frame) : null;
        // Tested after the await, so a read that ends after the clean-up neither reports nor
        // schedules another look.
        if (!isWatching) return;
        if (text) report(text);
        timer = setTimeout(() => void look(), PAUSE);
      };
      await look();
    };
    void watch();
    return () => {
      isWatching = false;
      clearTimeout(timer);
    };
  }, [stream]);

  // Mobile browsers start a video without a tap only when it is muted, and playsInline keeps it
  // within the page instead of full screen.
  return <video ref={video} className={css.camera} autoPlay playsInline muted />;
}
