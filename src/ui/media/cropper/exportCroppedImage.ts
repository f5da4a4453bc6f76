// Makes a picture of its own of what lay under the crop frame.
import { drawCopies } from '#ui/media/drawCopies.ts';
import type { Rect } from '#ui/media/zoom/geometry.ts';

interface CropExport {
  uri: string;
  /** In pixels of the upright picture. */
  sourceRect: Rect;
  /** Pixels. */
  outputWidth: number;
  outputHeight: number;
  quality?: number;
}

/** Gives an address that holds the new JPEG picture until it is revoked. */
export async function exportCroppedImage({
  uri,
  sourceRect,
  outputWidth,
  outputHeight,
  quality = 0.9,
}: CropExport): Promise<string> {
  const size = {
    width: Math.max(1, Math.round(outputWidth)),
    height: Math.max(1, Math.round(outputHeight)),
  };
  const { copies } = await drawCopies(uri, [{ part: sourceRect, size, quality }]);
  return URL.createObjectURL(copies[0]!);
}
