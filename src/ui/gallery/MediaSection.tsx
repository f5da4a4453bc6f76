// Photos of this device, cut to shape.
import { useState } from 'react';
import { ImageCropperModal } from '#ui/media/cropper/ImageCropperModal.tsx';
import { ImagePreview } from '#ui/media/preview/ImagePreview.tsx';
import { openImagePicker } from '#ui/media/openImagePicker.ts';
import css from './MediaSection.module.css';
import { samplePicture } from './samplePicture.ts';
import { Specimen, Specimens } from './Specimen.tsx';

const AVATAR = { width: 400, height: 400, cropperCircleOverlay: true };
const WALLPAPER = { width: 390, height: 844, limitCnt: 3 };

export const MediaSection = () => (
  <Specimens>
    <Specimen name="openImagePicker, ImageCropperModal">
      <PickedPictures />
    </Specimen>
    <Specimen name="ImagePreview">
      <PreviewedPictures />
    </Specimen>
    <ImageCropperModal />
  </Specimens>
);

function PickedPictures() {
  const [pictures, setPictures] = useState<string[]>([]);
  return (
    <div className={css.picker}>
      <button type="button" onClick={() => void openImagePicker(AVATAR, true).then(setPictures)}>
        选择头像
      </button>
      <button type="button" onClick={() => void openImagePicker(WALLPAPER, true).then(setPictures)}>
        选择壁纸
      </button>
      {pictures.map((picture) => (
        <img key={picture} src={picture} alt="裁剪结果" />
      ))}
    </div>
  );
}

function PreviewedPictures() {
  const [images, setImages] = useState(() => [0, 1, 2].map((index) => ({ uri: samplePicture(index) })));
  const [isOpen, setIsOpen] = useState(false);
  return (
    <div className={css.picker}>
      <button type="button" onClick={() => setIsOpen(true)}>
        {`预览 ${images.length} 张图片`}
      </button>
      <ImagePreview
        images={images}
        imageIndex={1}
        visible={isOpen}
        onRequestClose={() => setIsOpen(false)}
        onPressDelete={(deleted) => setImages(images.filter((_, index) => index !== deleted))}
      />
    </div>
  );
}
