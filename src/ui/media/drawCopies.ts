// Draws pictures anew, as upright JPEG files that say nothing of where a photo was taken.
import type { Size } from '#platform/screen/window/viewport.ts';
import type { Rect } from './zoom/geometry.ts';

export interface PictureCopy {
  /** In pixels of the upright picture; absent: all of it. */
  part?: Rect;
  /** In pixels; absent: as the part has them, */
  size?: Size;
  /** or less, so that no side is longer than this. */
  longestSide?: number;
  /** 0 to 1. */
  quality: number;
}

export interface DrawnCopies {
  /** Of the upright picture that they were drawn from, in pixels. */
  size: Size;
  copies: Blob[];
}

/** Works beside the screen, which would stand still while a large photo is decoded. Rejects when it can't be. */
export async function drawCopies(picture: Blob, copies: readonly PictureCopy[]): Promise<DrawnCopies> {
  const worker = new Worker(new URL('./drawCopies.worker.ts', import.meta.url), { type: 'module' });
  try {
    return await new Promise((resolve, reject) => {
      worker.addEventListener('message', ({ data }: MessageEvent<DrawnCopies>) => resolve(data));
      worker.addEventListener('error', (event) => {
        event.preventDefault();
        reject(new Error(event.message || '图片解码失败'));
      });
      worker.postMessage({ picture, copies }, []);
    });
  } finally {
    // Takes the decoded picture along.
    worker.terminate();
  }
}
