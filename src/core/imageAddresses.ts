// Addresses that ask the object storage for a smaller copy of a picture.
import { device } from '#platform/device/device.ts';
import { OBJECT_STORAGE_ADDRESS } from './settings.ts';

const MIN_THUMB_WIDTH = 160;
const MAX_THUMB_WIDTH = 720;

/** Files of this device and addresses that already ask for a copy stay as they are. */
function resized(url: string, instruction: string): string {
  if (!/^https?:\/\//i.test(url) || url.includes('x-oss-process=')) return url;
  return `${url}${url.includes('?') ? '&' : '?'}x-oss-process=image/resize,${instruction}`;
}

const isInObjectStorage = (url: string): boolean =>
  url.startsWith(OBJECT_STORAGE_ADDRESS) || /^https?:\/\/[^/?#]*oss-/i.test(url);

/** `height`: in pixels of the picture; lists ask for three times the height that they show. */
export const imgUrlResizeH = (url: string, height: number): string =>
  resized(url, `h_${Math.ceil(height)},m_lfit`);

/** `width`: in layout pixels. Pictures from elsewhere stay as they are. */
export function imgUrlThumb(url: string | null | undefined, width: number): string {
  if (!url) return '';
  if (!isInObjectStorage(url)) return url;
  const pixels = Math.ceil(width * device.info.pixelRatio);
  const bounded = Math.min(Math.max(pixels, MIN_THUMB_WIDTH), MAX_THUMB_WIDTH);
  return resized(url, `w_${bounded},m_lfit/quality,q_80`);
}
