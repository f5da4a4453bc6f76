// A theme's wallpaper over the whole area of its parent, sharp or blurred.
import { useEffect, useRef, type CSSProperties } from 'react';
import css from './backdrops.module.css';
import { drawBlurredCover } from './drawBlurredCover.ts';
import { WALLPAPER_BLUR_PX } from './wallpaper.ts';

interface SkiaWallpaperProps {
  uri: string;
  blurred?: boolean;
  /** Layout pixels. */
  blurAmount?: number;
  style?: CSSProperties;
}

export const SkiaWallpaper = ({
  uri,
  blurred = false,
  blurAmount = WALLPAPER_BLUR_PX,
  style,
}: SkiaWallpaperProps) => (
  <div className={css.fill} style={style}>
    <img className={`${css.fill} ${css.cover}`} src={uri} alt="" />
    {blurred && <BlurredCopy key={uri} uri={uri} radius={blurAmount} />}
  </div>
);

/** Transparent until its image has loaded. */
function BlurredCopy({ uri, radius }: { uri: string; radius: number }) {
  const canvasRef = useRef<HTMLCanvasElement>(null);

  useEffect(() => {
    const canvas = canvasRef.current!;
    const image = new Image();
    const draw = () => drawBlurredCover(canvas, image, radius);
    const observer = new ResizeObserver(draw);
    observer.observe(canvas);
    image.addEventListener('load', draw);
    image.src = uri;
    return () => {
      observer.disconnect();
      image.removeEventListener('load', draw);
    };
  }, [uri, radius]);

  return <canvas ref={canvasRef} className={css.fill} />;
}
