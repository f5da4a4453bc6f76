// One user's pictures that the object storage doesn't have yet. They stay on the device until it does, also when the app is
// killed or has no network.
import { device } from '#platform/device/device.ts';
import type { UploadType } from './UploadType.ts';

/** A picture's record, and its own name there. */
export interface PictureKey {
  type: UploadType;
  /** The record's id. */
  oid: string;
  imgName: string;
}

const FILE_NAME = /^([0-4])_([0-9a-f]{24})_(\d+_\d+\.jpg)$/;

export class PendingPictures {
  readonly #folder: string;

  constructor(userId: string) {
    this.#folder = `${device.files.documentsFolder}/pending_pictures/${userId}`;
  }

  /** Gives the picture's path. */
  async keep(key: PictureKey, picture: Blob): Promise<string> {
    const path = this.pathOf(key);
    await device.files.writeBlob(path, picture);
    return path;
  }

  pathOf({ type, oid, imgName }: PictureKey): string {
    return `${this.#folder}/${type}_${oid}_${imgName}`;
  }

  /** In the order in which they were chosen. */
  async list(): Promise<PictureKey[]> {
    if (!(await device.files.exists(this.#folder))) return [];
    const names = await device.files.list(this.#folder);
    const keys = names.flatMap((name) => {
      const [, type, oid, imgName] = FILE_NAME.exec(name) ?? [];
      return imgName ? [{ type: Number(type) as UploadType, oid: oid!, imgName }] : [];
    });
    return keys.toSorted((a, b) => a.imgName.localeCompare(b.imgName, 'en', { numeric: true }));
  }

  remove(key: PictureKey): Promise<void> {
    return device.files.remove(this.pathOf(key));
  }

  removeAll(): Promise<void> {
    return device.files.remove(this.#folder);
  }
}
