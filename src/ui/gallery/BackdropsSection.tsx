// What lies behind content, for the gallery: wallpapers.
import { SkiaWallpaper } from '#ui/theme/SkiaWallpaper.tsx';
import { Specimen, Specimens } from './Specimen.tsx';

const PICTURE = '/icons/filled-512.png';

export const BackdropsSection = () => (
  <Specimens>
    <Specimen name="SkiaWallpaper" height={160}>
      <SkiaWallpaper uri={PICTURE} />
    </Specimen>
    <Specimen name="SkiaWallpaper blurred" height={160}>
      <SkiaWallpaper uri={PICTURE} blurred />
    </Specimen>
  </Specimens>
);
