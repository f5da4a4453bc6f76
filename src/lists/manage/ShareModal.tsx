// Ways to send an invitation link to somebody.
import { AppLogger } from '#core/diagnostics/Logger.ts';
import { device } from '#platform/device/device.ts';
import { PressableOpacity } from '#ui/controls/PressableOpacity.tsx';
import { ZRNModal } from '#ui/controls/ZRNModal.tsx';
import { LinkIcon } from '#ui/icons/outlineIcons.ts';
import { WeChatLogo } from '#ui/icons/WeChatLogo.tsx';
import { showToastError, showToastSuccess } from '#ui/overlays/showToast.ts';
import css from './ShareModal.module.css';

/**
 * These field names are handed on as they are to shareWebpage, so renaming one here changes what
 * that call receives.
 */
export interface Invitation {
  title: string;
  description: string;
  webpageUrl: string;
}

interface ShareModalProps {
  /** null: there is nothing to share, and the sheet is closed. */
  shareObj: Invitation | null;
  /**
   * Has to set shareObj to null, since the sheet has no open state of its own.
   */
  onClose: () => void;
}

const ICON_SIZE = 56;

/**
 * Both ways check shareObj again, because their buttons are written for the closed state too,
 * where it is null. The WeChat button appears only where the device offers WeChat; copying is
 * offered everywhere.
 */
export function ShareModal({ shareObj, onClose }: ShareModalProps) {
  return (
    <ZRNModal
      isVisible={shareObj !== null}
      label="邀请新成员"
      className={css.sheet}
      swipeDirection={['up', 'down', 'left', 'right']}
      onSwipeComplete={onClose}
      onBackdropPress={onClose}
    >
      {device.weChat && (
        <PressableOpacity className={css.way} onPress={() => shareObj && void sendByWeChat(shareObj)}>
          <WeChatLogo size={ICON_SIZE} />
          微信邀请
        </PressableOpacity>
      )}
      <PressableOpacity className={css.way} onPress={() => shareObj && void copyLink(shareObj, onClose)}>
        <span className={css.link}>
          <LinkIcon size={26} color="currentColor" />
        </span>
        复制链接
      </PressableOpacity>
    </ZRNModal>
  );
}

/** The user may also come back from WeChat without having sent it. */
async function sendByWeChat(invitation: Invitation): Promise<void> {
  // A failure ends in the log and goes no further, which is why the caller can drop the promise.
  // The sheet is left open whatever the outcome, so the other way remains at hand.
  try {
    await device.weChat?.shareWebpage({ ...invitation, imageName: 'app_icon108_no_corner' });
  } catch (error) {
    AppLogger.warn('微信邀请发送失败', error);
  }
}

/**
 * Closes the sheet only once the link is on the clipboard. After a failed write it stays open, and
 * the user can try again.
 */
async function copyLink({ webpageUrl }: Invitation, onCopied: () => void): Promise<void> {
  if (await device.clipboard.write(webpageUrl)) {
    onCopied();
    showToastSuccess({ text1: '复制成功', text2: '链接已复制到剪贴板' });
  } else {
    showToastError({ text1: '复制失败' });
  }
}
