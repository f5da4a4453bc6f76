// The box that holds a theme's wallpaper, or lets the user choose one and shows how it is uploaded.
import { observer } from 'mobx-react-lite';
import { useLayoutEffect, useState } from 'react';
import { imgUrlThumb } from '#core/api/imageAddresses.ts';
import { type Size, useWindowSize } from '#platform/screen/window/viewport.ts';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { ImagePreview } from '#ui/media/preview/ImagePreview.tsx';
import { Picture } from '#ui/media/Picture.tsx';
import { UploadLoadingView } from '#ui/media/UploadComponent.tsx';
import { type UploadItem, UploadItemStatus } from '#ui/media/uploads/UploadItem.ts';
import { uploadStore } from '#ui/media/uploads/UploadStore.ts';
import {
  type RecordPicture,
  type RecordPicturesProps,
  useRecordPictures,
} from '#ui/media/uploads/useRecordPictures.ts';
import css from './ThemeBgUpload.module.css';

/** `width` and `height` are those of the box. */
export const ThemeBgUpload = observer(function ThemeBgUpload({
  width,
  height,
  ...props
}: Omit<RecordPicturesProps, 'cutTo'> & Size) {
  const { type, oid } = props;
  const { pictures, add, remove } = useRecordPictures({ ...props, cutTo: wallpaperSize(useWindowSize()) });
  const [isOpen, setIsOpen] = useState(false);
  const [picture] = pictures;

  // What is uploaded for a page that was left would change a theme that nobody is editing.
  useLayoutEffect(() => {
    const forget = () => uploadStore.itemsOf({ type, oid }).forEach((item) => uploadStore.remove(item));
    forget();
    return forget;
  }, [type, oid]);

  return (
    <div className={css.box} style={{ width, height }}>
      {picture ? (
        <button type="button" className="flush" aria-label="查看背景图" onClick={() => setIsOpen(true)}>
          <Photo picture={picture} width={width} />
        </button>
      ) : (
        <button type="button" className="flush" aria-label="添加背景图" onClick={() => void add()}>
          <IconFont name="icon_add" size={30} />
        </button>
      )}
      {picture?.item && <UploadState item={picture.item} />}
      <ImagePreview
        images={pictures}
        imageIndex={0}
        visible={isOpen}
        onRequestClose={() => setIsOpen(false)}
        onPressDelete={() => {
          setIsOpen(false);
          remove(picture!);
        }}
      />
    </div>
  );
});

/** Pixels for each that a wallpaper takes on the screen, and the most of its longer side. */
const DENSITY = 3;
const LONGEST_SIDE = 4096;

/** In the shape of the window. */
function wallpaperSize({ width, height }: Size): Size {
  const scale = Math.min(DENSITY, LONGEST_SIDE / Math.max(width, height));
  return { width: width * scale, height: height * scale };
}

/** Of a photo on its way, a small copy as soon as there is one. */
const Photo = observer(function Photo({ picture, width }: { picture: RecordPicture; width: number }) {
  return picture.address && <Picture src={imgUrlThumb(picture.address, width)} />;
});

const UploadState = observer(function UploadState({ item }: { item: UploadItem }) {
  if (item.status === UploadItemStatus.loading) {
    return (
      <div className={css.progress}>
        <UploadLoadingView item={item} />
        上传中
      </div>
    );
  }
  if (item.status === UploadItemStatus.offline) {
    return <div className={css.progress}>{item.isTooLarge ? '照片过大' : '等待网络'}</div>;
  }
  const hasNoRoom = item.status === UploadItemStatus.noRoom;
  if (item.status !== UploadItemStatus.error && !hasNoRoom) return null;
  return (
    <button type="button" className={css.retry} aria-label="重新上传" onClick={() => uploadStore.retry(item)}>
      <IconFont name="icon_reload" size={30} />
      {hasNoRoom && '空间已满'}
    </button>
  );
});
