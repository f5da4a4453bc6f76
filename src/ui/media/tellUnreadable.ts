// Tells the user that photos can't be opened, and what helps.
import { readLocalFile } from '#platform/device/localFile.ts';
import { showToastError } from '#ui/overlays/showToast.ts';

/** Where a file in Apple's format names itself, in bytes, and how. */
const BRAND = [4, 12] as const;
const HEIC = /^ftyp(?:hei|hev|mif1|msf1)/;

async function isHeic(photo: string): Promise<boolean> {
  try {
    return HEIC.test(await (await readLocalFile(photo)).slice(...BRAND).text());
  } catch {
    return false;
  }
}

/** One message for all of a choice. `photos`: addresses or paths of this device. */
export async function tellUnreadable(photos: readonly string[]): Promise<void> {
  const areHeic = await Promise.all(photos.map(isHeic));
  showToastError({
    text1: photos.length > 1 ? `${photos.length}张图片加载失败` : '图片加载失败',
    text2: areHeic.includes(true) ? '此浏览器无法读取 HEIC 格式的照片，请先转换为 JPG' : undefined,
  });
}
