// The one way in which the app takes photos from the user's library, whole or cut to shape.
import { Logger } from '#core/diagnostics/Logger.ts';
import { Shared } from '#core/shared/Shared.ts';
import { device } from '#platform/device/device.ts';
import { localAddress } from '#platform/device/localFile.ts';
import { ensureNoPresentedSheet } from '#ui/overlays/sheetRegistry.ts';
import { showToastError } from '#ui/overlays/showToast.ts';
import { type CropRequest, imageCropperStore } from './cropper/imageCropperStore.ts';

interface ImagePickerOptions {
  limitCnt?: number;
  /** Of each picture that is cut, in pixels. */
  width?: number;
  height?: number;
  /** 0 to 1. */
  compressImageQuality?: number;
  cropperCircleOverlay?: boolean;
}

/**
 * Gives what `OssUtils` takes, in the order of choice; nothing when the user leaves it. Never rejects. An address that begins
 * with "blob:" holds its picture until `URL.revokeObjectURL`, which is the caller's to call.
 */
export async function openImagePicker(
  {
    limitCnt = 1,
    width = 500,
    height = 500,
    compressImageQuality,
    cropperCircleOverlay = false,
  }: ImagePickerOptions,
  crop = false,
): Promise<string[]> {
  try {
    const photos = await pickFromLibrary(limitCnt);
    if (!crop) return photos;
    return await cropAll(photos, {
      shape: cropperCircleOverlay ? 'circle' : 'rect',
      aspectRatio: width / height,
      outputWidth: width,
      outputHeight: height,
      quality: compressImageQuality,
    });
  } catch (error) {
    new Logger().warn('openImagePicker error', error);
    return [];
  }
}

async function pickFromLibrary(selectionLimit: number): Promise<string[]> {
  await ensureNoPresentedSheet();
  const photos = await device.photos.choose(selectionLimit);
  if (photos.length > selectionLimit) {
    release(photos);
    Shared.baseStore?.dialogStore.show({
      title: '提示',
      detail: `本次选择数量不能大于${selectionLimit}`,
      sureText: '确定',
      onPressSure: () => {},
    });
    return [];
  }
  const readable = await Promise.all(photos.map(isReadable));
  const broken = photos.filter((_, index) => !readable[index]);
  if (broken.length > 0) showToastError({ text1: '图片加载失败' });
  release(broken);
  return photos.filter((_, index) => readable[index]);
}

/** One after the other, until the user leaves one. */
async function cropAll(photos: string[], frame: Omit<CropRequest, 'uri'>): Promise<string[]> {
  const pictures: string[] = [];
  for (const uri of photos) {
    // oxlint-disable-next-line no-await-in-loop
    const picture = await imageCropperStore.crop({ ...frame, uri });
    if (picture === null) break;
    pictures.push(picture);
  }
  release(photos);
  return pictures;
}

/** Damaged files, and formats that this device doesn't know. */
async function isReadable(photo: string): Promise<boolean> {
  const image = new Image();
  image.src = await localAddress(photo);
  return new Promise((resolve) => {
    image.addEventListener('load', () => resolve(true));
    image.addEventListener('error', () => resolve(false));
  });
}

function release(photos: readonly string[]): void {
  for (const photo of photos) URL.revokeObjectURL(photo);
}
