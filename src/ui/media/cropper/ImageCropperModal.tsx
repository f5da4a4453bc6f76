// The crop screen: the user moves and zooms a picture under a frame. The shell mounts it once; `imageCropperStore` opens it.
import { observer } from 'mobx-react-lite';
import { useEffect, useMemo, useState } from 'react';
import { NAV_BAR_HEIGHT } from '#core/constants.ts';
import { AppLogger } from '#core/diagnostics/Logger.ts';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { Shared } from '#core/shared/Shared.ts';
import { useDarkScreen } from '#platform/screen/window/useDarkScreen.ts';
import { useWindowSize } from '#platform/screen/window/viewport.ts';
import { useZRNModalHeight, ZRNModal } from '#ui/controls/ZRNModal.tsx';
import { showToastError } from '#ui/overlays/showToast.ts';
import { drawCopies } from '#ui/media/drawCopies.ts';
import { Spinner } from '#ui/media/Spinner.tsx';
import { tellUnreadable } from '#ui/media/tellUnreadable.ts';
import { coverFrame, fitFrame, getSourceRect } from '#ui/media/zoom/geometry.ts';
import { PictureMotion } from '#ui/media/zoom/PictureMotion.ts';
import { CropArea, type CropPicture } from './CropArea.tsx';
import { exportCroppedImage } from './exportCroppedImage.ts';
import css from './ImageCropperModal.module.css';
import { type CropRequest, imageCropperStore } from './imageCropperStore.ts';

/** Milliseconds. */
const FADE = 200;
/** Around the area in which the picture shows. */
const MARGIN = 24;

/** Sharp on every phone at a zoom of two. */
const SHOWN = { mostPixels: 3000 * 2250, quality: 0.9 };

/**
 * Shows the request that imageCropperStore holds and ends it through the store's finish, whether
 * the user confirms, cancels or the picture can't be read. The modal decides how long the content
 * stays mounted and whether the back button works. The content fits a frame into the window, loads
 * a copy of the picture, lets CropArea move it through a PictureMotion, and on confirming turns
 * the place it was left in into a rectangle for exportCroppedImage.
 */
const cancel = () => imageCropperStore.finish(null);

export const ImageCropperModal = observer(function ImageCropperModal() {
  const { request } = imageCropperStore;
  // Stays while the screen fades out, and gives way to a next picture that comes meanwhile.
  const [shown, setShown] = useState(request);
  // Setting state while rendering makes React render again at once with the new request; the
  // comparison keeps that from looping. A request that turns null is skipped, so the old content
  // stays until onModalHide.
  if (request && request !== shown) setShown(request);
  // Holds the request and not a mere flag, so an export that belongs to one request doesn't lock
  // the next.
  const [exported, setExported] = useState<CropRequest | null>(null);
  return (
    <ZRNModal
      isVisible={request !== null}
      label="移动和缩放"
      className={css.screen}
      backdropOpacity={1}
      animationInTiming={FADE}
      animationOutTiming={FADE}
      backdropTransitionInTiming={FADE}
      backdropTransitionOutTiming={FADE}
      // Whoever left now would get the picture all the same.
      onBackButtonPress={exported === request ? undefined : cancel}
      onModalHide={() => setShown(null)}
    >
      {shown && (
        <ImageCropperContent
          key={shown.showing}
          request={shown}
          isExporting={exported === shown}
          onExporting={(isExporting) => setExported(isExporting ? shown : null)}
          onCancel={cancel}
        />
      )}
    </ZRNModal>
  );
});

interface ImageCropperContentProps {
  request: CropRequest;
  isExporting: boolean;
  onExporting: (isExporting: boolean) => void;
  onCancel: () => void;
}

function ImageCropperContent({ request, isExporting, onExporting, onCancel }: ImageCropperContentProps) {
  const { uri, shape, aspectRatio = 1, outputWidth, outputHeight, quality } = request;
  useDarkScreen();
  const insetTop = useSafeAreaStore(({ top }) => top);
  const insetBottom = useSafeAreaStore(({ bottom }) => bottom);
  const window = useWindowSize();
  const height = useZRNModalHeight();
  // What remains between the insets, below the bar and inside the margins. A window 390 wide
  // leaves 342.
  const area = {
    width: window.width - 2 * MARGIN,
    height: height - insetTop - insetBottom - NAV_BAR_HEIGHT - 2 * MARGIN,
  };
  const { width: frameWidth, height: frameHeight } = fitFrame(area, aspectRatio);
  // Keeps one object for as long as the numbers are the same. The motion below depends on it: a
  // new object at each render would make a new PictureMotion and lose where the user had put the
  // picture.
  const frame = useMemo(() => ({ width: frameWidth, height: frameHeight }), [frameWidth, frameHeight]);
  const picture = usePicture(uri);
  // A turned phone has another frame: the picture lies in it as at the start.
  const motion = useMemo(
    () =>
      picture &&
      new PictureMotion(coverFrame(picture, frame), frame, () => Shared.triggerFeedback('impactLight')),
    [picture, frame],
  );

  const confirm = async () => {
    if (!picture || !motion || isExporting) return;
    // Comes before the first wait, so that both buttons, the back button and the fingers are
    // locked while the export runs.
    onExporting(true);
    try {
      // The place is measured against the original's size, not that of the copy on the screen,
      // because the export gets the original's uri.
      const sourceRect = getSourceRect(picture, frame, motion.getPlace());
      const result = await exportCroppedImage({ uri, sourceRect, outputWidth, outputHeight, quality });
      Shared.triggerFeedback('impactMedium');
      // The lock is not lifted after a success: the request is over, and the buttons stay disabled
      // while the screen fades out.
      imageCropperStore.finish(result);
    } catch (error) {
      // The request stays open after a failure. Picture and frame are unchanged, so the motion
      // keeps its place and the user can press again at once.
      AppLogger.warn('裁剪导出失败', error);
      showToastError({ text1: '裁剪失败，请重试' });
      onExporting(false);
    }
  };
  return (
    <>
      <header className={css.bar} style={{ paddingTop: insetTop }}>
        <button type="button" aria-label="取消裁剪" disabled={isExporting} onClick={onCancel}>
          取消
        </button>
        <h1>移动和缩放</h1>
        <button
          type="button"
          aria-label="完成裁剪"
          disabled={isExporting || !motion}
          onClick={() => void confirm()}
        >
          {isExporting ? <Spinner /> : '完成'}
        </button>
      </header>
      <div className={css.area} style={area}>
        {picture && motion ? (
          <CropArea
            picture={picture}
            motion={motion}
            frame={frame}
            isCircle={shape === 'circle'}
            isLocked={isExporting}
          />
        ) : (
          <Spinner />
        )}
      </div>
    </>
  );
}

/** Measured, shown and cut is what one function draws: the same pixels, whichever way up the photo was stored. */
function usePicture(uri: string): CropPicture | null {
  // Stays null while the copy is being drawn, and the screen shows a spinner and a disabled
  // confirm button.
  const [picture, setPicture] = useState<CropPicture | null>(null);
  useEffect(() => {
    let isShown = true;
    let address = '';
    const load = async () => {
      const { size, copies } = await drawCopies(uri, [SHOWN]);
      // Has to come before the object URL is made: after the cleanup has run, nothing would free
      // it.
      if (!isShown) return;
      address = URL.createObjectURL(copies[0]!);
      setPicture({ ...size, address });
    };
    load().catch(async (error: unknown) => {
      // A picture that was left before it failed is neither logged nor reported.
      if (!isShown) return;
      AppLogger.warn('图片无法读取', error);
      await tellUnreadable([uri]);
      // Asked once more, since the user may have left during the wait; finishing then could end a
      // request that came later.
      if (isShown) imageCropperStore.finish('');
    });
    return () => {
      isShown = false;
      // Frees the copy when the uri changes or the screen goes. If none was made yet, the call
      // does nothing.
      URL.revokeObjectURL(address);
    };
  }, [uri]);
  return picture;
}
