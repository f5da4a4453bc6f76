// One user's pictures that the object storage doesn't have yet. They stay on the device until it does, also when the app is
// killed or has no network, and copies of those that it has give way to them.
import { device } from '#platform/device/device.ts';
import { keptPictures } from './KeptPictures.ts';
import { roomForTexts } from './RoomForTexts.ts';
import type { UploadType } from './UploadType.ts';

/** A picture's record, and its own name there. */
export interface PictureKey {
  type: UploadType;
  /** The record's id. */
  oid: string;
  imgName: string;
}

/** A photo as it was chosen, or what is drawn of it for the upload. */
export interface PendingPicture extends PictureKey {
  isDrawn: boolean;
}

const FILE_NAME = /^([0-4])_([0-9a-f]{24})_(\d+_\d+\.jpg)(\.photo)?$/;

export class PendingPictures {
  readonly #folder: string;

  constructor(userId: string) {
    this.#folder = `${device.files.documentsFolder}/pending_pictures/${userId}`;
  }

  /** Gives the picture's path. */
  async keep(key: PendingPicture, picture: Blob): Promise<string> {
    const path = this.pathOf(key);
    await keptPictures.makeRoomFor(async () => {
      // What is drawn takes the place of a larger photo.
      if (!key.isDrawn) await roomForTexts.hold();
      await device.files.writeBlob(path, picture);
    });
    return path;
  }

  pathOf({ type, oid, imgName, isDrawn }: PendingPicture): string {
    return `${this.#folder}/${type}_${oid}_${imgName}${isDrawn ? '' : '.photo'}`;
  }

  /** In the order in which they were chosen. */
  async list(): Promise<PendingPicture[]> {
    if (!(await device.files.exists(this.#folder))) return [];
    const names = await device.files.list(this.#folder);
    const pictures = names.flatMap((name) => {
      const [, type, oid, imgName, photo] = FILE_NAME.exec(name) ?? [];
      // The photo goes only after its drawing is there.
      if (!imgName || (photo && names.includes(name.replace('.photo', '')))) return [];
      return [{ type: Number(type) as UploadType, oid: oid!, imgName, isDrawn: !photo }];
    });
    return pictures.toSorted((a, b) => a.imgName.localeCompare(b.imgName, 'en', { numeric: true }));
  }

  async remove(key: PictureKey): Promise<void> {
    await Promise.all([true, false].map((isDrawn) => device.files.remove(this.pathOf({ ...key, isDrawn }))));
  }

  removeAll(): Promise<void> {
    return device.files.remove(this.#folder);
  }
}
