// A theme's wallpaper over the whole area of its parent, sharp or blurred.
import { useEffect, useRef, type CSSProperties } from 'react';
import css from './backdrops.module.css';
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

/** The share of the blur that reaches further than this many radii can't be seen. */
const REACH = 3;

/** The image cropped to the size, its outermost pixels repeated all around: without them the edges would fade. */
function extendedCover(
  image: HTMLImageElement,
  width: number,
  height: number,
  margin: number,
): HTMLCanvasElement {
  const canvas = document.createElement('canvas');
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
  return canvas;
}

/**
 * Edges come out as full as the middle. The radius is in layout pixels, and so is the drawing: a blurred image has no finer
 * detail.
 */
function drawBlurredCover(canvas: HTMLCanvasElement, image: HTMLImageElement, radius: number): void {
  const { clientWidth: width, clientHeight: height } = canvas;
  if (width === 0 || height === 0 || image.naturalWidth === 0) return;
  const margin = REACH * radius;
  const extended = extendedCover(image, width, height, margin);
  canvas.width = width;
  canvas.height = height;
  const context = canvas.getContext('2d')!;
  context.filter = `blur(${radius}px)`;
  context.drawImage(extended, -margin, -margin);
}
