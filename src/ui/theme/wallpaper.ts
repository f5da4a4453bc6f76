// Which wallpaper a theme shows in a window, and how strongly it is blurred.
import type { ThemeRecord } from './ThemeRecord.ts';

type Wallpapers = Pick<ThemeRecord, 'phoneImg' | 'padImg' | 'padLandImg' | 'webImg'>;

/** Layout pixels: the blur radius of a fully blurred wallpaper at scale 1. */
export const WALLPAPER_BLUR_PX = 20;

export const isPhoneWallpaperVisible = ({ phoneImg }: Pick<ThemeRecord, 'phoneImg'>): boolean => !!phoneImg;

/** The phone's wallpaper stands in for those of other window shapes; without it there is none. */
export function pickWallpaperUri(theme: Wallpapers, width?: number, height?: number): string | null {
  const { phoneImg, padImg, padLandImg, webImg } = theme;
  if (!phoneImg) return null;
  if (!width || !height) return phoneImg;
  const ratio = width / height;
  if (ratio < 0.66) return phoneImg;
  if (ratio < 1.15) return padImg || phoneImg;
  const isOwn = (uri: string | null) => !!uri && uri !== phoneImg;
  const candidates = ratio < 1.55 ? [padLandImg, padImg] : [webImg, padLandImg];
  return candidates.find(isOwn) ?? phoneImg;
}

/** In layout pixels, 0 for none; a blur that was asked for never rounds down to none. Previews pass their scale. */
export function getWallpaperBlurRadius(
  { imgBlur, isBlur }: Pick<ThemeRecord, 'imgBlur' | 'isBlur'>,
  scale = 1,
): number {
  const strength = imgBlur ?? (isBlur ? 100 : 0);
  if (strength <= 0) return 0;
  return Math.max(1, Math.round((Math.min(100, strength) / 100) * WALLPAPER_BLUR_PX * scale));
}
