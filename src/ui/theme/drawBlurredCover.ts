// Draws an image into a canvas so that it covers it, blurred, with edges as full as the middle.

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

/** The radius is in layout pixels, and so is the drawing: a blurred image has no finer detail. */
export function drawBlurredCover(canvas: HTMLCanvasElement, image: HTMLImageElement, radius: number): void {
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
