// Lets code cut a picture to shape as if it called a function: the crop screen shows, and gives back the result.
import { makeObservable, observableRef, runInAction } from 'mobx';

export interface CropRequest {
  /** A picture of this device. */
  uri: string;
  /** How the frame is drawn; the result is a rectangle in any case. */
  shape: 'circle' | 'rect';
  /** Width by height. */
  aspectRatio?: number;
  /** Pixels. */
  outputWidth: number;
  outputHeight: number;
  /** Of the JPEG file, 0 to 1. */
  quality?: number;
}

class ImageCropperStore {
  /** What the screen shows. Each showing has its own number, also of the same picture. */
  request: (CropRequest & { showing: number }) | null = null;
  #showings = 0;
  #resolver: ((result: string | null) => void) | null = null;

  constructor() {
    makeObservable(this, { request: observableRef });
  }

  /**
   * The address of the new picture, which the caller revokes; empty when the given one can't be read, null when the user leaves
   * it. A second call ends the first.
   */
  crop(request: CropRequest): Promise<string | null> {
    this.#resolver?.(null);
    return new Promise((resolve) => {
      this.#resolver = resolve;
      this.#show({ ...request, showing: ++this.#showings });
    });
  }

  finish(result: string | null): void {
    const resolve = this.#resolver;
    this.#resolver = null;
    this.#show(null);
    resolve?.(result);
  }

  #show(request: ImageCropperStore['request']): void {
    runInAction(() => {
      this.request = request;
    });
  }
}

export const imageCropperStore = new ImageCropperStore();
