// Puts a picture, of this device or from elsewhere, into the app's album among the user's photos.
import { loadAddress } from '#core/api/imageAddresses.ts';
import { AppLogger } from '#core/diagnostics/Logger.ts';
import { device } from '#platform/device/device.ts';
import { showToastError, showToastSuccess } from '#ui/overlays/showToast.ts';

const ALBUM = 'Kestova';

/** The first bytes of a picture, each as a character: JPEG, PNG, GIF, WebP, BMP, and HEIC or AVIF. */
const PICTURE = /^(?:\xff\xd8\xff|\x89PNG|GIF8|RIFF[^]{4}WEBP|BM|[^]{4}ftyp)/;

async function isPicture(path: string): Promise<boolean> {
  const start = (await device.files.readBlob(path)).slice(0, 12);
  return PICTURE.test(String.fromCharCode(...new Uint8Array(await start.arrayBuffer())));
}

const isRemoteUri = (uri: string) => /^https?:\/\//i.test(uri);

function guessImageExt(url: string): string {
  const [path] = url.split(/[?#]/);
  const [, extension = 'jpg'] = /\.(jpe?g|png|gif|webp|hei[cf])$/i.exec(path!) ?? [];
  return extension.toLowerCase().replace('jpeg', 'jpg');
}

/** Tells the user what came of it. False when there is no picture now. */
export async function saveForUser(makePicture: () => Promise<string>): Promise<boolean> {
  const { hasAlbum } = device.photos;
  try {
    await saveImageToAlbum(await makePicture());
    showToastSuccess({ text1: hasAlbum ? '已保存到相册' : '已下载图片' });
    return true;
  } catch (error) {
    AppLogger.warn('图片保存失败', error);
    showToastError({ text1: `保存失败，${hasAlbum ? '请在系统设置中允许访问相册' : '请稍后重试'}` });
    return false;
  }
}

/** Rejects when the picture can't be loaded or the device refuses it; the caller tells the user. */
export async function saveImageToAlbum(fromUrl: string): Promise<void> {
  if (!fromUrl) throw new Error('图片地址为空');
  const { photos, files } = device;
  if (!isRemoteUri(fromUrl)) {
    await photos.save(fromUrl, ALBUM);
    return;
  }
  const path = `${files.cachesFolder}/album_save_${Date.now()}.${guessImageExt(fromUrl)}`;
  const { statusCode } = await files.download(loadAddress(fromUrl), path);
  if (statusCode < 200 || statusCode > 299) throw new Error('下载失败');
  try {
    // A proxy may answer in the server's place, with a page.
    if (!(await isPicture(path))) throw new Error('下载的不是图片');
    await photos.save(path, ALBUM);
  } finally {
    // Nobody waits for it; what stays lies in the caches.
    files.remove(path).catch(() => {});
  }
}
