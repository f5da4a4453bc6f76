// What lies behind content, for the gallery: wallpapers, gradients and translucent layers.
import { LinearGradientBg } from '#ui/theme/LinearGradientBg.tsx';
import { SkiaWallpaper } from '#ui/theme/SkiaWallpaper.tsx';
import { ZBlurView } from '#ui/theme/ZBlurView.tsx';
import css from './BackdropsSection.module.css';
import { Specimen, Specimens } from './Specimen.tsx';

const PICTURE = '/icons/filled-512.png';

export const BackdropsSection = () => (
  <Specimens>
    <Specimen name="SkiaWallpaper" height={160}>
      <SkiaWallpaper uri={PICTURE} />
    </Specimen>
    <Specimen name="SkiaWallpaper blurred, ZBlurView" height={160}>
      <SkiaWallpaper uri={PICTURE} blurred />
      <div className={css.panel}>
        <ZBlurView borderRadius={12} />
        <p className={css.text}>今天也要好好生活</p>
      </div>
    </Specimen>
    <Specimen name="LinearGradientBg">
      <LinearGradientBg colors={['var(--main)', 'var(--bg-tertiary)']}>
        <p className={css.text}>从上到下</p>
      </LinearGradientBg>
      <LinearGradientBg
        colors={['var(--bg-tertiary)', 'var(--main)', 'var(--bg-tertiary)']}
        locations={[0, 0.8, 1]}
        start={{ x: 0, y: 0 }}
        end={{ x: 1, y: 0 }}
      >
        <p className={css.text}>从左到右</p>
      </LinearGradientBg>
    </Specimen>
  </Specimens>
);
