// The one way in which the app takes photos from the user's library, whole or cut to shape.
import { AppLogger } from '#core/diagnostics/Logger.ts';
import { Shared } from '#core/shared/Shared.ts';
import { device } from '#platform/device/device.ts';
import { ensureNoPresentedSheet } from '#ui/overlays/sheetRegistry.ts';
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
 * Gives addresses or paths on this device, in the order of choice; nothing when the user leaves it. Never rejects. Pictures that
 * were cut can be uploaded as they are. Whole photos may be damaged, and they know where they were taken: `uploadStore` draws
 * them anew. An address holds its picture until `URL.revokeObjectURL`, which is the caller's to call.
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
    AppLogger.warn('选择图片失败', error);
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
  return photos;
}

/** One after the other, until the user leaves one. */
async function cropAll(photos: string[], frame: Omit<CropRequest, 'uri'>): Promise<string[]> {
  const pictures: string[] = [];
  for (const uri of photos) {
    const picture = await imageCropperStore.crop({ ...frame, uri });
    if (picture === null) break;
    // Of one that can't be read the crop screen has told the user.
    if (picture !== '') pictures.push(picture);
  }
  release(photos);
  return pictures;
}

function release(photos: readonly string[]): void {
  for (const photo of photos) URL.revokeObjectURL(photo);
}
