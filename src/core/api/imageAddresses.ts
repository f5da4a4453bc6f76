// From the picture addresses that records keep to those that a screen loads, in the size that it needs.
import { BUCKET, LOCAL_ENDPOINT, LOCAL_STORAGE_ADDRESS, OBJECT_STORAGE_ADDRESS } from '#core/settings.ts';
import { device } from '#platform/device/device.ts';

const KEPT_LOCALLY = `https://${BUCKET}.${LOCAL_ENDPOINT}/`;
const MIN_THUMB_WIDTH = 160;
const MAX_THUMB_WIDTH = 720;

/**
 * The address to load. Every picture goes through here or the two functions below: a stored address names no server, so that it
 * holds on every device and outlives a new port.
 */
export const loadAddress = (url: string): string =>
  url.startsWith(KEPT_LOCALLY) ? LOCAL_STORAGE_ADDRESS + url.slice(KEPT_LOCALLY.length) : url;

/** Files of this device and addresses that already ask for a copy stay as they are. */
function resized(url: string, instruction: string): string {
  const address = loadAddress(url);
  if (!/^https?:\/\//i.test(url) || url.includes('x-oss-process=')) return address;
  return `${address}${url.includes('?') ? '&' : '?'}x-oss-process=image/resize,${instruction}`;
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
