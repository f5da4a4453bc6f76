// The grid of pictures that a form or a record's page embeds: add, look at, delete, try again, choose the cover.
import { observer } from 'mobx-react-lite';
import { type ReactElement, useLayoutEffect, useRef, useState } from 'react';
import { imgUrlResizeH } from '#core/api/imageAddresses.ts';
import { uploadProgress } from '#sync/storage/OssUtils.ts';
import { usePaneSize } from '#ui/controls/PaneSizeProvider.tsx';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { PopLongPressView } from '#ui/menus/PopLongPressView.tsx';
import { PopMenuCard, PopMenuItem } from '#ui/menus/PopMenuCard.tsx';
import { ImagePreview } from './preview/ImagePreview.tsx';
import { Picture } from './Picture.tsx';
import css from './UploadComponent.module.css';
import { type UploadItem, UploadItemStatus } from './uploads/UploadItem.ts';
import { uploadStore } from './uploads/UploadStore.ts';
import {
  type RecordPicture,
  type RecordPicturesProps,
  useRecordPictures,
} from './uploads/useRecordPictures.ts';

/**
 * Lays out the pictures of useRecordPictures in a grid of five columns and keeps in its own state
 * just which one is open in the preview. Each tile shows its picture and, as long as that has an
 * upload item, a veil with the state of the upload, from which a failed one can be retried through
 * uploadStore. Progress takes another way: UploadLoadingView hears it from uploadProgress and
 * writes it straight into the page.
 */
interface UploadComponentProps extends RecordPicturesProps {
  /** The first picture is the record's cover, and another can take its place. */
  coverFirst?: boolean;
}

const COLUMNS = 5;
/** Layout pixels. */
const GAP = 12;
const AROUND = 64;
/** Pixels of a picture for each that it takes on the screen. */
const DENSITY = 3;

export const UploadComponent = observer(function UploadComponent({
  coverFirst = false,
  ...props
}: UploadComponentProps) {
  const { pictures, hasRoom, add, remove, moveToFront } = useRecordPictures(props);
  // null means closed, and the preview then gets an empty list. The number is an index into the
  // pictures as they stand, the same order that the preview and its delete button use.
  const [openedAt, setOpenedAt] = useState<number | null>(null);
  const { width } = usePaneSize();
  // What is left after the outer space and the four gaps, in fifths. A pane 390 wide gives 390 -
  // 64 - 48 = 278, so tiles of 55.6. Rounding down comes before the division, so sizes can have a
  // fraction but the row can't outgrow its space.
  const size = Math.floor(width - AROUND - GAP * (COLUMNS - 1)) / COLUMNS;

  // The key has to be on this wrapper, as it is the outermost element in the list. A picture that
  // moves to the front loses the wrapper, so its tile mounts anew.
  const withCoverMenu = (picture: RecordPicture, tile: ReactElement) => (
    <PopLongPressView
      key={picture.key}
      renderPopView={() => (
        <PopMenuCard>
          <PopMenuItem title="设为封面" onPress={() => moveToFront(picture)} />
        </PopMenuCard>
      )}
    >
      {tile}
    </PopLongPressView>
  );
  return (
    <div
      className={css.grid}
      style={{ gap: GAP, gridTemplateColumns: `repeat(${COLUMNS}, ${size}px)`, gridAutoRows: size }}
    >
      {pictures.map((picture, index) => {
        const tile = (
          <PictureTile
            key={picture.key}
            picture={picture}
            number={index + 1}
            size={size}
            isCover={coverFirst && index === 0}
            onPress={() => setOpenedAt(index)}
          />
        );
        // The first picture is the cover already, and one that still has an upload item can't
        // become it, so neither gets the menu.
        return coverFirst && index > 0 && !picture.item ? withCoverMenu(picture, tile) : tile;
      })}
      {hasRoom && (
        <button type="button" className={css.add} aria-label="添加图片" onClick={() => void add()}>
          <IconFont name="icon_add" size={24} />
        </button>
      )}
      <ImagePreview
        images={openedAt === null ? [] : pictures.map(({ key, uri }) => ({ key, uri }))}
        imageIndex={openedAt ?? 0}
        visible={openedAt !== null}
        onRequestClose={() => setOpenedAt(null)}
        onPressDelete={(index) => remove(pictures[index]!)}
      />
    </div>
  );
});

interface PictureTileProps {
  picture: RecordPicture;
  /** The place in the grid, from 1. */
  number: number;
  size: number;
  isCover?: boolean;
  onPress: () => void;
}

export const PictureTile = observer(function PictureTile({
  picture: { address, item },
  number,
  size,
  isCover,
  onPress,
}: PictureTileProps) {
  // The picture is asked for at three times the tile's size: 55.6 gives 166.8. Without an address
  // the button stays empty but can still be pressed. The cover label waits until the upload item
  // is gone.
  return (
    <div className={css.tile}>
      <button type="button" className={css.picture} aria-label={`图片${number}`} onClick={onPress}>
        {address && <Picture src={imgUrlResizeH(address, DENSITY * size)} />}
      </button>
      {isCover && !item && <span className={css.cover}>封面</span>}
      {item && <UploadVeil item={item} />}
    </div>
  );
});

/** Over a picture that the record doesn't list yet. */
const UploadVeil = observer(function UploadVeil({ item }: { item: UploadItem }) {
  switch (item.status) {
    // Both can be tried again by a press anywhere on the veil; a full space also says so.
    case UploadItemStatus.error:
    case UploadItemStatus.noRoom:
      return (
        <button
          type="button"
          className={css.veil}
          aria-label="重新上传"
          onClick={() => uploadStore.retry(item)}
        >
          <IconFont name="icon_reload" size={30} color="var(--warn)" />
          {item.status === UploadItemStatus.noRoom && <span className={css.band}>空间已满</span>}
        </button>
      );
    case UploadItemStatus.loading:
      return (
        <div className={css.veil}>
          <span className={css.band}>
            <UploadLoadingView item={item} hasPercent />
          </span>
        </div>
      );
    // There is no button here: the veil only names what holds the upload up.
    case UploadItemStatus.offline:
      return (
        <div className={css.veil}>
          <span className={css.band}>{item.isTooLarge ? '照片过大' : '等待网络'}</span>
        </div>
      );
    default:
      return <div className={css.veil} />;
  }
});

interface UploadLoadingViewProps {
  item: UploadItem;
  /** Below the bar, "42%". */
  hasPercent?: boolean;
}

/** How far an upload is. It is drawn past React. */
export function UploadLoadingView({ item: { localImg }, hasPercent }: UploadLoadingViewProps) {
  const fill = useRef<HTMLDivElement>(null);
  const percent = useRef<HTMLSpanElement>(null);
  // The arrow hands back what subscribe returns, which React calls as the cleanup when the path
  // changes or the view goes. As a layout effect it subscribes before the first paint.
  useLayoutEffect(
    () =>
      uploadProgress.subscribe(({ filepath, currentSize, totalSize }) => {
        // Reports of all uploads come through here, so those for other files are passed over. A
        // total of 0 would make the division below give no usable number.
        if (filepath !== localImg || totalSize === 0) return;
        // 3 of 10 gives 0.3: the bar is scaled to 0.3 and the text reads "30%". The text is absent
        // without hasPercent, hence the check.
        const part = currentSize / totalSize;
        fill.current!.style.transform = `scaleX(${part})`;
        if (percent.current) percent.current.textContent = `${Math.round(100 * part)}%`;
      }),
    [localImg],
  );
  // The "0%" is only the start. It is the same in every render, so React leaves the text written
  // above alone.
  return (
    <>
      <div className={css.track} role="progressbar" aria-label="上传中">
        <div ref={fill} className={css.fill} />
      </div>
      {hasPercent && <span ref={percent}>0%</span>}
    </>
  );
}
