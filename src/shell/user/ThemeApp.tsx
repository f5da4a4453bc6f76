// The ground below all pages: the theme's colour and wallpaper. The tabs let it through.
import { observer } from 'mobx-react-lite';
import { loadAddress } from '#core/imageAddresses.ts';
import { useWindowSize } from '#platform/screen/window/viewport.ts';
import { StoreLocalApp } from '#shell/home/StoreLocalApp.tsx';
import { useStores } from '#shell/services/useStores.ts';
import { SkiaWallpaper } from '#ui/theme/SkiaWallpaper.tsx';
import { getWallpaperBlurRadius, pickWallpaperUri } from '#ui/theme/wallpaper.ts';
import css from './ThemeApp.module.css';

/**
 * Puts the wallpaper before the screens in one element. `Wallpaper` reads the theme and the window
 * size itself, so a change of either redraws it without rendering `StoreLocalApp` again.
 */
export const ThemeApp = () => (
  <div className={css.ground}>
    <Wallpaper />
    <StoreLocalApp />
  </div>
);

/**
 * The veil takes what `imgOpacity` leaves of 100: unset counts as 80 and gives a veil of 0.2.
 */
const Wallpaper = observer(function Wallpaper() {
  const { themefull } = useStores();
  const { width, height } = useWindowSize();
  const uri = pickWallpaperUri(themefull, width, height);
  // Without a picture the veil is left out too.
  if (!uri) return null;
  const radius = getWallpaperBlurRadius(themefull);
  return (
    <>
      <SkiaWallpaper uri={loadAddress(uri)} blurred={radius > 0} blurAmount={radius} />
      <div className={css.veil} style={{ opacity: 1 - (themefull.imgOpacity ?? 80) / 100 }} />
    </>
  );
});
