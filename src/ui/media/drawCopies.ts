// Draws pictures anew, as upright JPEG files that say nothing of where a photo was taken.
import { localAddress } from '#platform/device/localFile.ts';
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

/**
 * `picture`: one of this device. It is read and decoded beside the screen, which would stand still meanwhile. Rejects when it can't
 * be.
 */
export async function drawCopies(picture: string, copies: readonly PictureCopy[]): Promise<DrawnCopies> {
  const address = await localAddress(picture);
  const worker = new Worker(new URL('./drawCopies.worker.ts', import.meta.url), { type: 'module' });
  try {
    return await new Promise((resolve, reject) => {
      worker.addEventListener('message', ({ data }: MessageEvent<DrawnCopies>) => resolve(data));
      worker.addEventListener('error', (event) => {
        event.preventDefault();
        reject(new Error(event.message || '图片解码失败'));
      });
      worker.postMessage({ address, copies }, []);
    });
  } finally {
    // Takes the decoded picture along.
    worker.terminate();
  }
}
