// The one full-screen viewer for pictures: swipe to the next, zoom, keep, delete.
import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { EndlessPager } from '#platform/screen/pagers/EndlessPager.tsx';
import { PagerMotion } from '#platform/screen/pagers/PagerMotion.ts';
import { useDarkScreen } from '#platform/screen/window/useDarkScreen.ts';
import { useStores } from '#services/useStores.ts';
import { ZRNModal } from '#ui/controls/ZRNModal.tsx';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { Spinner } from '#ui/media/Spinner.tsx';
import { saveForUser } from '#ui/media/saveImageToAlbum.ts';
import css from './ImagePreview.module.css';
import { PreviewPicture } from './PreviewPicture.tsx';

interface PreviewImage {
  /** Tells which picture it is where `uri` may change: while it is uploaded. */
  readonly key?: string;
  /** A picture of this device, or an address that a record keeps. */
  readonly uri: string;
}

interface ImagePreviewContentProps {
  /** The viewer closes when none is left. */
  images: readonly PreviewImage[];
  /** The one to begin with. */
  imageIndex: number;
  onRequestClose: () => void;
  /** Called after a question; the caller takes the picture away. Without it nothing can be deleted. */
  onPressDelete?: (index: number) => void;
}

const TIMING = {
  animationInTiming: 300,
  animationOutTiming: 300,
  backdropTransitionInTiming: 300,
  backdropTransitionOutTiming: 300,
};

export function ImagePreview({ visible, ...props }: ImagePreviewContentProps & { visible: boolean }) {
  const isEmpty = props.images.length === 0;
  const close = useEffectEvent(props.onRequestClose);
  useEffect(() => {
    // Else it would open again by itself with the next picture.
    if (visible && isEmpty) close();
  }, [visible, isEmpty]);
  return (
    <ZRNModal
      {...TIMING}
      isVisible={visible && !isEmpty}
      label="图片预览"
      className={css.viewer}
      animationIn="zoomIn"
      animationOut="zoomOut"
      swipeDirection={['up', 'down']}
      onSwipeComplete={props.onRequestClose}
    >
      <ImagePreviewContent {...props} />
    </ZRNModal>
  );
}

function ImagePreviewContent({
  images,
  imageIndex,
  onRequestClose,
  onPressDelete,
}: ImagePreviewContentProps) {
  useDarkScreen();
  const { dialogStore } = useStores();
  const [hasHeader, setHasHeader] = useState(true);
  const gallery = useGallery(images, imageIndex);
  const { uri } = gallery.imageAt(gallery.page);

  const askToDelete = () =>
    dialogStore.show({
      title: '警告',
      detail: '确定要删除该图片吗？',
      cancelText: '取消',
      onPressCancel: () => {},
      sureText: '确定',
      onPressSure: () => onPressDelete?.(gallery.index),
    });
  return (
    <>
      <div ref={gallery.view} className={css.pictures}>
        <EndlessPager
          motion={gallery.motion}
          onPageChange={gallery.setPage}
          renderPage={(page) => (
            <PreviewPicture
              key={keyOf(gallery.imageAt(page))}
              uri={gallery.imageAt(page).uri}
              isActive={page === gallery.page}
              onTap={() => setHasHeader((isShown) => !isShown)}
              onPinchAway={onRequestClose}
            />
          )}
        />
      </div>
      {hasHeader && (
        <PreviewHeader
          position={`${gallery.index + 1}/${gallery.count}`}
          uri={uri}
          onBack={onRequestClose}
          onDelete={onPressDelete && askToDelete}
        />
      )}
    </>
  );
}

const keyOf = ({ key, uri }: PreviewImage) => key ?? uri;

/** Which picture each page of the endless row shows. The list may change while it is open, here or on another device. */
function useGallery(images: readonly PreviewImage[], imageIndex: number) {
  const [motion] = useState(() => new PagerMotion(imageIndex));
  const [page, setPage] = useState(imageIndex);
  /** `start`: a page that shows the first picture. An empty list changes nothing: the viewer leaves with its last picture. */
  const [shown, setShown] = useState({ images, start: 0 });
  const indexOf = (page: number, { images, start }: typeof shown) =>
    (((page - start) % images.length) + images.length) % images.length;

  if (images !== shown.images && images.length > 0) {
    const index = indexOf(page, shown);
    const key = keyOf(shown.images[index]!);
    const sameImage = images.findIndex((image) => keyOf(image) === key);
    // In the place of a deleted picture stands the next one.
    const next = sameImage < 0 ? Math.min(index, images.length - 1) : sameImage;
    setShown({ images, start: page - next });
  }

  const isAlone = shown.images.length === 1;
  useLayoutEffect(() => {
    if (isAlone) motion.setEnds(motion.target, motion.target);
    else motion.setEnds(-Infinity, Infinity);
  }, [motion, isAlone]);

  const view = useRef<HTMLDivElement>(null);
  const onKeyDown = useEffectEvent(({ key }: KeyboardEvent) => {
    const way = { ArrowLeft: -1, ArrowRight: 1 }[key];
    // A question about the picture lies over it, and must not come to mean another one.
    const isCovered = view.current!.closest('[inert]') !== null;
    if (way && !isCovered) void motion.turnTo(motion.target + way);
  });
  useEffect(() => {
    const listener = (event: KeyboardEvent) => onKeyDown(event);
    addEventListener('keydown', listener);
    return () => removeEventListener('keydown', listener);
  }, []);

  return {
    view,
    motion,
    page,
    setPage,
    index: indexOf(page, shown),
    count: shown.images.length,
    imageAt: (page: number) => shown.images[indexOf(page, shown)]!,
  };
}

interface PreviewHeaderProps {
  position: string;
  uri: string;
  onBack: () => void;
  onDelete?: () => void;
}

function PreviewHeader({ position, uri, onBack, onDelete }: PreviewHeaderProps) {
  const insetTop = useSafeAreaStore(({ top }) => top);
  const [isSaving, setIsSaving] = useState(false);
  const save = async () => {
    setIsSaving(true);
    await saveForUser(async () => uri);
    setIsSaving(false);
  };
  return (
    <header className={css.header} style={{ paddingTop: insetTop }}>
      <div className={css.row}>
        <button type="button" className={css.back} onClick={onBack}>
          <IconFont name="icon_left" size={24} />
          返回
        </button>
        <b>{position}</b>
        <button
          type="button"
          className="icon-button"
          aria-label="保存到相册"
          disabled={isSaving}
          onClick={() => void save()}
        >
          {isSaving ? <Spinner /> : <IconFont name="icon_download" size={22} />}
        </button>
        {onDelete && (
          <button
            type="button"
            className={`icon-button ${css.delete}`}
            aria-label="删除图片"
            onClick={onDelete}
          >
            <IconFont name="icon_delete" size={22} />
          </button>
        )}
      </div>
    </header>
  );
}
