// Room on the device that only texts may take: photos that the server lacks would fill it to the last byte, and then no word could be
// saved.
import { device } from '#platform/device/device.ts';
import { type KeptPictures, keptPictures, picturesFolder } from './KeptPictures.ts';
import { writeWithRoom } from './writeWithRoom.ts';

/** The file that holds it, among the copies of pictures: it goes with them when an account is deleted. */
const NAME = 'room-for-texts';
const SIZE = 5_000_000;

const path = () => `${picturesFolder()}/${NAME}`;

/** By the names alone: browsers free no room while the page still has what it has read of a file. */
async function isHeld(): Promise<boolean> {
  const { files } = device;
  return (await files.exists(picturesFolder())) && (await files.list(picturesFolder())).includes(NAME);
}

export class RoomForTexts {
  readonly #copies: KeptPictures;

  constructor(copies: KeptPictures) {
    this.#copies = copies;
  }

  /** Before such a photo is written. Rejects when there isn't even room for texts. */
  async hold(): Promise<void> {
    if (await isHeld()) return;
    await device.files.writeBlob(path(), new Blob([new Uint8Array(SIZE)]));
  }

  /** Copies of pictures go first. False when nothing is left on the device that could go. */
  async make(): Promise<boolean> {
    if (await this.#copies.removeOldest()) return true;
    if (!(await isHeld())) return false;
    await device.files.remove(path());
    return true;
  }

  /** For one text: tries again when it fails and something can make room for it. */
  makeFor<T>(write: () => Promise<T>): Promise<T> {
    return writeWithRoom(write, () => this.make());
  }
}

export const roomForTexts = new RoomForTexts(keptPictures);
