// Copies of uploaded pictures that this device has shown or added, for times without a network, and for a server that has lost its
// own. It has them all as a rule, so the oldest go when there is no room.
import { loadAddress } from '#core/api/imageAddresses.ts';
import { SyncLogger } from '#core/diagnostics/Logger.ts';
import { OBJECT_STORAGE_ADDRESS } from '#core/settings.ts';
import { device } from '#platform/device/device.ts';
import { writeWithRoom } from './writeWithRoom.ts';

/** In pixels. */
interface Size {
  width: number;
  height: number;
}

/** The largest that this device has had of a picture. */
interface KeptCopy extends Size {
  /** Rises from copy to copy: the lowest is the oldest. */
  turn: number;
  isStored: boolean;
  /** This window holds the picture itself, with or without room on the device. */
  isHeld?: boolean;
  /** For image elements of this window. */
  url?: string;
}

interface FoundCopy {
  url: string;
  /** Whoever asks gets nothing better from the server. */
  isEnough: boolean;
}

/** The half that was kept or shown last is safe from the others. */
const MOST_COPIES = 400;
/** Copies that go together when there is no room. */
const AT_ONCE = 40;

const FILE_NAME = /^(\d+)_(\d+)x(\d+)_(.+)$/;

/** The same for all sizes of a picture; null for one that isn't in the object storage. */
function keyOf(address: string): string | null {
  const storage = loadAddress(OBJECT_STORAGE_ADDRESS);
  const [path] = loadAddress(address).split('?');
  return path!.startsWith(storage) ? path!.slice(storage.length).replaceAll('/', ',') : null;
}

function isEnough({ width, height }: Size, address: string): boolean {
  const [, side, pixels] = /x-oss-process=image\/resize,([wh])_(\d+)/.exec(address) ?? [];
  return pixels !== undefined && (side === 'w' ? width : height) >= Number(pixels);
}

export const picturesFolder = () => `${device.files.cachesFolder}/pictures`;

const pathOf = (key: string, { turn, width, height }: KeptCopy) =>
  `${picturesFolder()}/${turn}_${width}x${height}_${key}`;

export class KeptPictures {
  /** By key, the oldest first. */
  readonly #copies = new Map<string, KeptCopy>();
  #lastTurn = 0;
  #isRead: Promise<void> | null = null;

  /** What can be shown at once. `address`: what an image element would load; any size that is there does for it. */
  peek(address: string): FoundCopy | undefined {
    const copy = this.#copies.get(keyOf(address) ?? '');
    return copy?.url ? { url: copy.url, isEnough: isEnough(copy, address) } : undefined;
  }

  /** The same, from the device's files too. */
  async find(address: string): Promise<FoundCopy | undefined> {
    await this.#read();
    const key = keyOf(address) ?? '';
    const copy = this.#copies.get(key);
    const isOld = copy && this.#lastTurn - copy.turn > MOST_COPIES / 2;
    if (copy?.isStored && (isOld || !copy.url)) {
      try {
        const picture = await device.files.readBlob(pathOf(key, copy));
        copy.url ??= URL.createObjectURL(picture);
        if (isOld) void this.#store(key, copy, picture);
      } catch {
        // Another window has made room.
        copy.isStored = false;
      }
    }
    return this.peek(address);
  }

  /** Those of the account's own pictures that are on this device: the path of each by its key in the object storage. */
  async ownOf(userId: string): Promise<Map<string, string>> {
    await this.#read();
    const own = [...this.#copies].filter(
      ([key, { isStored }]) => isStored && key.split(/[,_]/)[1] === userId,
    );
    return new Map(own.map(([key, copy]) => [key.replaceAll(',', '/'), pathOf(key, copy)]));
  }

  /** Whether `keep` would take one of this size. */
  async lacks(address: string, { width }: Size): Promise<boolean> {
    await this.#read();
    const key = keyOf(address);
    return key !== null && (this.#copies.get(key)?.width ?? 0) < width;
  }

  /** From now on it can be shown; without room on the device, as long as this window lives. A larger copy stays. */
  async keep(address: string, picture: Blob, size: Size): Promise<void> {
    if (!(await this.lacks(address, size))) return;
    const key = keyOf(address)!;
    const known = this.#copies.get(key);
    const copy = { ...size, turn: 0, isStored: false, isHeld: true, url: URL.createObjectURL(picture) };
    await this.#store(key, copy, picture);
    if (known) await this.#forget(key, known);
  }

  /** For a picture that the server lacks: tries again when it fails and copies can make room for it. */
  makeRoomFor<T>(write: () => Promise<T>): Promise<T> {
    return writeWithRoom(write, () => this.removeOldest());
  }

  /** False when no copy is left on the device. */
  async removeOldest(): Promise<boolean> {
    await this.#read();
    const oldest = [...this.#copies].filter(([, { isStored }]) => isStored).slice(0, AT_ONCE);
    const remove = async ([key, copy]: [string, KeptCopy]) => {
      if (copy.isHeld) return this.#removeFile(key, copy);
      // An address of the file itself would keep the room as long as the window lives.
      this.#copies.delete(key);
      return this.#forget(key, copy);
    };
    await Promise.all(oldest.map(remove));
    return oldest.length > 0;
  }

  async removeAll(): Promise<void> {
    this.#copies.clear();
    await device.files.remove(picturesFolder());
  }

  /** As the latest. */
  async #store(key: string, copy: KeptCopy, picture: Blob): Promise<void> {
    const earlier = { ...copy };
    copy.turn = ++this.#lastTurn;
    copy.isStored = false;
    this.#copies.delete(key);
    this.#copies.set(key, copy);
    try {
      await this.makeRoomFor(() => device.files.writeBlob(pathOf(key, copy), picture));
      copy.isStored = true;
      await this.#removeFile(key, earlier);
      const tooMany = [...this.#copies].slice(0, -MOST_COPIES);
      for (const [oldest] of tooMany) this.#copies.delete(oldest);
      await Promise.all(tooMany.map((entry) => this.#forget(...entry)));
    } catch (error) {
      SyncLogger.warn('【图片】无法保留副本:', error);
    }
  }

  async #forget(key: string, copy: KeptCopy): Promise<void> {
    if (copy.url) URL.revokeObjectURL(copy.url);
    await this.#removeFile(key, copy);
  }

  async #removeFile(key: string, copy: KeptCopy): Promise<void> {
    if (!copy.isStored) return;
    copy.isStored = false;
    await device.files.remove(pathOf(key, copy));
  }

  #read(): Promise<void> {
    return (this.#isRead ??= this.#readNames());
  }

  async #readNames(): Promise<void> {
    const { files } = device;
    try {
      const names = (await files.exists(picturesFolder())) ? await files.list(picturesFolder()) : [];
      const copies = names.flatMap((name) => {
        const [, turn, width, height, key] = FILE_NAME.exec(name) ?? [];
        return key ? [{ key, turn: Number(turn), width: Number(width), height: Number(height) }] : [];
      });
      for (const { key, ...copy } of copies.toSorted((a, b) => a.turn - b.turn)) {
        const earlier = this.#copies.get(key);
        this.#copies.delete(key);
        this.#copies.set(key, { ...copy, isStored: true });
        this.#lastTurn = copy.turn;
        // The app was closed before the earlier one could go.
        if (earlier) void this.#removeFile(key, earlier);
      }
    } catch (error) {
      SyncLogger.warn('【图片】无法读取副本:', error);
    }
  }
}

export const keptPictures = new KeptPictures();
