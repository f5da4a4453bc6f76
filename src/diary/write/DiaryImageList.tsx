// The pictures of a diary page: one large, two beside each other, or three in a row. A press shows them whole.
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { usePaneSize } from '#ui/controls/PaneSizeProvider.tsx';
import { ImagePreview } from '#ui/media/preview/ImagePreview.tsx';
import { PictureTile } from '#ui/media/UploadComponent.tsx';
import type { RecordPicture } from '#ui/media/uploads/useRecordPictures.ts';
import css from './DiaryImageList.module.css';

/**
 * Lays a diary page's pictures out in a grid of square tiles and keeps the place of the opened
 * one. A press on a tile stores its index, which fills the preview and makes it visible; closing
 * sets it back to null, which empties the preview again. Deleting is left to the caller, who gets
 * the picture that stands at the preview's index.
 */
interface DiaryImageListProps {
  pictures: readonly RecordPicture[];
  onDelete: (picture: RecordPicture) => void;
}

/** Layout pixels. */
const EDGE = 16;
const GAP = 8;
const MOST_COLUMNS = 3;

export const DiaryImageList = observer(function DiaryImageList({ pictures, onDelete }: DiaryImageListProps) {
  const { width } = usePaneSize();
  const [openedAt, setOpenedAt] = useState<number | null>(null);
  // At least 1, so that the division below never meets zero; a fourth picture starts a second row.
  const columns = Math.min(Math.max(pictures.length, 1), MOST_COLUMNS);
  // For a pane 360 wide: 328 for one picture, 160 each for two, (360 - 32 - 16) / 3 = 104 for
  // three or more.
  const size = (width - 2 * EDGE - (columns - 1) * GAP) / columns;
  return (
    <>
      {pictures.length > 0 && (
        <div
          className={css.grid}
          style={{ gap: GAP, gridTemplateColumns: `repeat(${columns}, ${size}px)`, gridAutoRows: size }}
        >
          {pictures.map((picture, index) => (
            <PictureTile
              key={picture.key}
              picture={picture}
              number={index + 1}
              size={size}
              onPress={() => setOpenedAt(index)}
            />
          ))}
        </div>
      )}
      <ImagePreview
        images={openedAt === null ? [] : pictures.map(({ key, uri }) => ({ key, uri }))}
        imageIndex={openedAt ?? 0}
        visible={openedAt !== null}
        onRequestClose={() => setOpenedAt(null)}
        onPressDelete={(index) => onDelete(pictures[index]!)}
      />
    </>
  );
});
