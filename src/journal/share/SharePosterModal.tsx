// Where a poster can go from here. Ways that the device doesn't have are absent.
import { type ReactNode, useEffect, useRef } from 'react';
import { AppLogger } from '#core/diagnostics/Logger.ts';
import { device } from '#platform/device/device.ts';
import { PressableOpacity } from '#ui/controls/PressableOpacity.tsx';
import { ZRNModal } from '#ui/controls/ZRNModal.tsx';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { saveForUser } from '#ui/media/saveImageToAlbum.ts';
import { showToastError } from '#ui/overlays/showToast.ts';
import css from './SharePosterModal.module.css';

interface SharePosterModalProps {
  visible: boolean;
  /** Makes the picture and gives its address. */
  onCapture: () => Promise<string>;
  /** What the system's share sheet calls it. */
  title?: string;
  onClose: () => void;
}

/** WeChat's numbers. */
const CHAT = 0;
const MOMENTS = 1;

export function SharePosterModal({ visible, onCapture, title = '', onClose }: SharePosterModalProps) {
  const inTurn = useOneAtATime();
  const { weChat, sharing } = device;

  const sendByWeChat = (scene: number) =>
    inTurn(async () => {
      try {
        if (!(await weChat!.isWXAppInstalled())) {
          showToastError({ text1: '未安装微信' });
          return;
        }
        const imageUrl = await onCapture();
        // The user is in WeChat by now; whether they send it there is theirs.
        weChat!.shareLocalImage({ imageUrl, scene }).catch(() => {});
        onClose();
      } catch (error) {
        AppLogger.warn('海报分享失败', error);
        showToastError({ text1: '分享失败' });
      }
    });
  const save = () =>
    inTurn(async () => {
      if (await saveForUser(onCapture)) onClose();
    });
  const shareElsewhere = () =>
    inTurn(async () => {
      try {
        await sharing!.sharePicture(await onCapture(), title);
        onClose();
      } catch (error) {
        // Usually the user has thought better of it.
        AppLogger.log('分享已取消', error);
      }
    });

  return (
    <ZRNModal
      isVisible={visible}
      label="分享"
      testID="share-poster-modal"
      className={css.sheet}
      swipeDirection="down"
      onSwipeComplete={onClose}
      onBackdropPress={onClose}
    >
      <i className={css.handle} />
      <div className={css.ways}>
        {weChat && (
          <>
            <Way label="微信好友" icon={<WeChatIcon size={26} />} onPress={() => sendByWeChat(CHAT)} />
            <Way
              label="朋友圈"
              icon={<IconFont name="icon_photo" size={24} />}
              onPress={() => sendByWeChat(MOMENTS)}
            />
          </>
        )}
        <Way label="保存相册" icon={<IconFont name="icon_download" size={22} />} onPress={save} />
        {sharing && (
          <Way label="更多" icon={<IconFont name="icon_more" size={22} />} onPress={shareElsewhere} />
        )}
      </div>
    </ZRNModal>
  );
}

interface WayProps {
  label: string;
  icon: ReactNode;
  onPress: () => void;
}

const Way = ({ label, icon, onPress }: WayProps) => (
  <PressableOpacity className={css.way} onPress={onPress}>
    <span className={css.tile}>{icon}</span>
    {label}
  </PressableOpacity>
);

/** What is asked for while something else runs is dropped. */
function useOneAtATime(): (action: () => Promise<void>) => void {
  const isBusy = useRef(false);
  // Other apps don't always tell that they are done.
  useEffect(
    () =>
      device.appState.subscribe((state) => {
        if (state === 'active') isBusy.current = false;
      }),
    [],
  );
  return (action) => {
    if (isBusy.current) return;
    isBusy.current = true;
    void action().finally(() => {
      isBusy.current = false;
    });
  };
}

/** Two speech bubbles in one colour, for tiles that are no place for WeChat's own. */
const WeChatIcon = ({ size }: { size: number }) => (
  <svg viewBox="0 0 24 24" width={size} height={size} fill="currentColor" aria-hidden>
    <path
      opacity={0.32}
      d="M15.4 8.6c4 0 7.1 2.6 7.1 5.9 0 1.8-1 3.5-2.6 4.6l.5 2.1-2.3-1.2c-.9.3-1.8.4-2.7.4-4 0-7.1-2.6-7.1-5.9s3.1-5.9 7.1-5.9Z"
    />
    <path d="M9.2 3C4.7 3 1.2 5.9 1.2 9.5c0 2 1.1 3.8 2.9 5l-.6 2.4 2.7-1.4c.8.2 1.6.4 2.5.4a6.8 6.8 0 0 1-.3-1.9c0-3.8 3.4-6.8 7.8-7h.5C15.6 4.6 12.7 3 9.2 3Z" />
  </svg>
);
