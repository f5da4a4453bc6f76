// Draws pictures anew, as upright JPEG files that say nothing of where a photo was taken.
import { isAppleMobile } from '#platform/device/browser/isAppleMobile.ts';
import { localAddress } from '#platform/device/localFile.ts';
import type { Size } from '#platform/screen/window/viewport.ts';
import type { Rect } from './zoom/geometry.ts';

export interface PictureCopy {
  /** In pixels of the upright picture; absent: all of it. */
  part?: Rect;
  /** In pixels; absent: as the part has them, */
  size?: Size;
  /** or less, so that there are no more of them than this. */
  mostPixels?: number;
  /** 0 to 1. */
  quality: number;
}

export interface DrawnCopies {
  /** Of the upright picture that they were drawn from, in pixels. */
  size: Size;
  copies: Blob[];
}

export interface DrawRequest {
  /** Of the picture. */
  address: string;
  copies: readonly PictureCopy[];
  /** Of each copy that names no size. */
  mostPixels: number;
}

/**
 * Up to iOS 17, a canvas of more than 4096 × 4096 pixels gives no picture, and the photos of many cameras have more. Some room is left for
 * rounding.
 */
const MOST_PIXELS_OF_APPLE = 16_000_000;

/** This browser can't open the file, however often one tries. */
export class UnreadablePicture extends Error {
  override name = 'UnreadablePicture';
}

/**
 * `picture`: one of this device. It is read and decoded beside the screen, which would stand still meanwhile. Any other failure than
 * an `UnreadablePicture` may pass: the script for it may have to come from the server.
 */
export async function drawCopies(picture: string, copies: readonly PictureCopy[]): Promise<DrawnCopies> {
  const address = await localAddress(picture);
  const worker = new Worker(new URL('./drawCopies.worker.ts', import.meta.url), { type: 'module' });
  try {
    return await new Promise((resolve, reject) => {
      worker.addEventListener('message', ({ data }: MessageEvent<DrawnCopies | null>) =>
        data ? resolve(data) : reject(new UnreadablePicture()),
      );
      worker.addEventListener('error', (event) => {
        event.preventDefault();
        reject(new Error(event.message || 'The script that draws did not come.'));
      });
      const mostPixels = isAppleMobile() ? MOST_PIXELS_OF_APPLE : Infinity;
      worker.postMessage({ address, copies, mostPixels } satisfies DrawRequest, []);
    });
  } finally {
    // Takes the decoded picture along.
    worker.terminate();
  }
}
