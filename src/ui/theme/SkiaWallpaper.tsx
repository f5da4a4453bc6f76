// A theme's wallpaper over the whole area of its parent, sharp or blurred.
import { type CSSProperties, type RefObject, useEffect, useRef } from 'react';
import { Picture } from '#ui/media/Picture.tsx';
import css from './backdrops.module.css';
import { WALLPAPER_BLUR_PX } from './wallpaper.ts';

interface SkiaWallpaperProps {
  uri: string;
  blurred?: boolean;
  /** Layout pixels. */
  blurAmount?: number;
}

export function SkiaWallpaper({ uri, blurred = false, blurAmount = WALLPAPER_BLUR_PX }: SkiaWallpaperProps) {
  const image = useRef<HTMLImageElement>(null);
  return (
    <div className={css.fill}>
      <Picture ref={image} className={`${css.fill} ${css.cover}`} src={uri} />
      {blurred && <BlurredCopy image={image} radius={blurAmount} />}
    </div>
  );
}

/** The share of the blur that reaches further than this many radii can't be seen. */
const REACH = 3;

interface BlurredCopyProps {
  /** What it is drawn from, each time that this has loaded. */
  image: RefObject<HTMLImageElement | null>;
  radius: number;
}

/** Larger than its frame: a blur fades towards the edges of what it is drawn from. */
function BlurredCopy({ image, radius }: BlurredCopyProps) {
  const canvasRef = useRef<HTMLCanvasElement>(null);
  const margin = REACH * radius;

  useEffect(() => {
    const [canvas, source] = [canvasRef.current!, image.current!];
    const draw = () => drawExtendedCover(canvas, source, margin);
    const observer = new ResizeObserver(draw);
    observer.observe(canvas);
    source.addEventListener('load', draw);
    return () => {
      observer.disconnect();
      source.removeEventListener('load', draw);
    };
  }, [image, margin]);

  // By CSS: Safari has no filter for canvases.
  return (
    <div className={`${css.fill} ${css.clip}`}>
      <canvas
        ref={canvasRef}
        className={css.extended}
        style={{ '--margin': `${margin}px`, filter: `blur(${radius}px)` } as CSSProperties}
      />
    </div>
  );
}

/** The image cropped to the frame, its outermost pixels repeated all around. In layout pixels: a blurred image has no finer detail. */
function drawExtendedCover(canvas: HTMLCanvasElement, image: HTMLImageElement, margin: number): void {
  const [width, height] = [canvas.clientWidth - 2 * margin, canvas.clientHeight - 2 * margin];
  if (width <= 0 || height <= 0 || image.naturalWidth === 0) return;
  canvas.width = width + 2 * margin;
  canvas.height = height + 2 * margin;
  const context = canvas.getContext('2d')!;
  const scale = Math.max(width / image.naturalWidth, height / image.naturalHeight);
  const [cropWidth, cropHeight] = [width / scale, height / scale];
  const left = (image.naturalWidth - cropWidth) / 2;
  const top = (image.naturalHeight - cropHeight) / 2;
  context.drawImage(image, left, top, cropWidth, cropHeight, margin, margin, width, height);

  const [right, bottom] = [margin + width, margin + height];
  context.drawImage(canvas, margin, margin, 1, height, 0, margin, margin, height);
  context.drawImage(canvas, right - 1, margin, 1, height, right, margin, margin, height);
  context.drawImage(canvas, 0, margin, canvas.width, 1, 0, 0, canvas.width, margin);
  context.drawImage(canvas, 0, bottom - 1, canvas.width, 1, 0, bottom, canvas.width, margin);
}
