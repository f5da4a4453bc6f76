// Draws away from the screen what `drawCopies.ts` asks for.
import type { DrawnCopies, DrawRequest, PictureCopy } from './drawCopies.ts';
import { shrink } from './pictureCopy.ts';

addEventListener('message', ({ data }: MessageEvent<DrawRequest>) => {
  // An error that is reported here reaches whoever started the worker.
  void drawAll(data).then((drawn) => postMessage(drawn, {}), reportError);
});

/** null for what is no picture to this browser. */
async function drawAll({ address, copies, mostPixels }: DrawRequest): Promise<DrawnCopies | null> {
  const file = await (await fetch(address)).blob();
  // Upright, as image elements show it.
  const source = await createImageBitmap(file).catch(() => null);
  if (!source) return null;
  const { width, height } = source;
  const drawn = copies.map((copy) => draw(source, copy, mostPixels));
  return { size: { width, height }, copies: await Promise.all(drawn) };
}

function draw(
  source: ImageBitmap,
  { part, size, mostPixels = Infinity, quality }: PictureCopy,
  mostOfBrowser: number,
): Promise<Blob> {
  const { x, y, width, height } = part ?? { x: 0, y: 0, width: source.width, height: source.height };
  const target = size ?? shrink({ width, height }, Math.min(mostPixels, mostOfBrowser));
  const canvas = new OffscreenCanvas(target.width, target.height);
  const context = canvas.getContext('2d', { alpha: false })!;
  // What is transparent becomes white.
  context.fillStyle = '#fff';
  context.fillRect(0, 0, target.width, target.height);
  context.imageSmoothingQuality = 'high';
  context.drawImage(source, x, y, width, height, 0, 0, target.width, target.height);
  return canvas.convertToBlob({ type: 'image/jpeg', quality });
}
