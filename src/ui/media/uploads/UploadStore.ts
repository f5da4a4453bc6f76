// Brings photos into records: draws them anew, keeps them on the device, uploads them and adds their addresses. None of it
// needs the page on which they were chosen; what the app could not finish goes on at its next start.
import { makeObservable, observableRef, runInAction } from 'mobx';
import { SyncLogger } from '#core/diagnostics/Logger.ts';
import { isDeleted } from '#core/schema/bookkeeping.ts';
import { SharedCommon } from '#core/shared/SharedCommon.ts';
import { readLocalFile, releaseLocalFile } from '#platform/device/localFile.ts';
import { takeTurns } from '#platform/takeTurns.ts';
import { OssUtils } from '#sync/storage/OssUtils.ts';
import { PendingPictures } from '#sync/storage/PendingPictures.ts';
import { drawCopies } from '#ui/media/drawCopies.ts';
import { showToastError } from '#ui/overlays/showToast.ts';
import { changePictures, findRecord, isOfRecord, type PictureOwner } from './recordPictures.ts';
import { UploadItem, UploadItemStatus } from './UploadItem.ts';

interface Parts {
  draw: typeof drawCopies;
  /** Gives an empty address when it fails. */
  upload: typeof OssUtils.uploadToOssWithType;
}

const PICTURE = { quality: 0.7 };
/** What lists show: thirty photos as they are would fill a phone's memory. */
const THUMB = { quality: 0.8, longestSide: 720 };
/** Uploads at the same time. The app's other calls need connections too. */
const LANES = 3;

export class UploadStore {
  items: readonly UploadItem[] = [];
  readonly #parts: Parts;
  /** Small copies of uploaded pictures by address, so that their tiles needn't load them. */
  readonly #thumbs = new Map<string, string>();
  /** One photo at a time is decoded. */
  readonly #drawInTurn = takeTurns();
  readonly #lanes = Array.from({ length: LANES }, () => takeTurns());
  #uploadCount = 0;

  constructor(parts: Parts) {
    this.#parts = parts;
    makeObservable(this, { items: observableRef });
  }

  /** Those of a record that it doesn't list yet, in the order of choice. */
  itemsOf({ type, oid }: Pick<PictureOwner, 'type' | 'oid'>): UploadItem[] {
    return this.items.filter((item) => item.type === type && item.oid === oid);
  }

  /** Those that its list may take now, in the order of choice: a picture that is done early waits for those before it. */
  readyOf(owner: Pick<PictureOwner, 'type' | 'oid'>): UploadItem[] {
    const items = this.itemsOf(owner);
    const firstRunning = items.findIndex(({ status }) => status <= UploadItemStatus.loading);
    return items
      .slice(0, firstRunning < 0 ? items.length : firstRunning)
      .filter(({ status }) => status === UploadItemStatus.complete);
  }

  thumbOf(url: string): string | undefined {
    return this.#thumbs.get(url);
  }

  /** `photos`: what `openImagePicker` gives. `isDrawn`: they were cut, and are uploaded as they are. */
  add(owner: PictureOwner, photos: readonly string[], isDrawn = false): void {
    // Whoever signed in while the photos were chosen doesn't get them.
    if (SharedCommon.user?._id !== owner.userId) return;
    const now = Date.now();
    this.#begin(
      photos.map((photo, index) => new UploadItem(owner, `${now}_${index + 1}.jpg`, photo, isDrawn)),
    );
  }

  retry(item: UploadItem): void {
    if (item.status === UploadItemStatus.error) void this.#run(item);
  }

  /** An upload that is running ends without a trace. */
  remove(item: UploadItem): void {
    this.#drop([item]);
    URL.revokeObjectURL(item.thumb);
  }

  /** The owner's list has them now. */
  settle(items: readonly UploadItem[]): void {
    for (const { urlHttp, thumb } of items) this.#thumbs.set(urlHttp, thumb);
    this.#drop(items);
  }

  /** Another record has taken the place of the owner's: it gets what is still on its way. */
  handOver(owner: PictureOwner, oid: string): void {
    for (const item of this.itemsOf(owner)) {
      item.update({ oid });
      this.#drawInTurn(() => this.#keepForOwner(item)).catch((error: unknown) =>
        SyncLogger.warn('【图片】无法移动:', error),
      );
    }
  }

  /** Takes up what the last start left. What belongs to another account waits until that one signs in again. */
  async resume(userId: string): Promise<void> {
    this.#set(this.items.filter((item) => item.userId === userId));
    for (const item of this.items) this.#deliver(item);
    const pending = new PendingPictures(userId);
    try {
      for (const key of await pending.list()) {
        const owner = { userId, ...key };
        const record = findRecord(owner);
        const isKnown = this.itemsOf(key).some(({ imgName }) => imgName === key.imgName);
        if (record && isDeleted(record.docStatus)) await pending.remove(key);
        else if (record && !isKnown) {
          this.#begin([new UploadItem(owner, key.imgName, pending.pathOf(key), true)]);
        }
      }
    } catch (error) {
      SyncLogger.warn('【图片】未完成的上传无法读取:', error);
    }
  }

  #begin(items: readonly UploadItem[]): void {
    this.#set([...this.items, ...items]);
    for (const item of items) void this.#run(item);
  }

  async #run(item: UploadItem): Promise<void> {
    item.update({ status: UploadItemStatus.wait });
    try {
      await this.#drawInTurn(() => this.#draw(item));
    } catch (error) {
      SyncLogger.warn('【图片】无法读取:', error);
      showToastError({ text1: '图片加载失败' });
      this.remove(item);
      return;
    }
    const lane = this.#lanes[this.#uploadCount++ % LANES]!;
    await lane(() => this.#upload(item));
    if (this.#isWanted(item)) this.#deliver(item);
  }

  /** The user may have removed it, or gone. */
  #isWanted(item: UploadItem): boolean {
    return this.items.includes(item);
  }

  async #draw(item: UploadItem): Promise<void> {
    if (item.thumb || !this.#isWanted(item)) return;
    const { copies } = await this.#parts.draw(item.localImg, item.isDrawn ? [THUMB] : [THUMB, PICTURE]);
    const [thumb, picture] = copies;
    if (picture) {
      await this.#replaceFile(item, picture);
      item.update({ isDrawn: true });
    }
    item.update({ thumb: URL.createObjectURL(thumb!) });
  }

  /** The next start finds the record by the name of the file. */
  async #keepForOwner(item: UploadItem): Promise<void> {
    const isKept = item.localImg === new PendingPictures(item.userId).pathOf(item);
    if (isKept || !item.isDrawn || !this.#isWanted(item)) return;
    await this.#replaceFile(item, await readLocalFile(item.localImg));
  }

  async #replaceFile(item: UploadItem, picture: Blob): Promise<void> {
    const { localImg } = item;
    item.update({ localImg: await this.#keep(item, picture) });
    forget(localImg);
    // Removed meanwhile: it must not come back at the next start.
    if (!this.#isWanted(item)) forget(item.localImg);
  }

  /** On the device if it can be; a full one has to do without. */
  async #keep(item: UploadItem, picture: Blob): Promise<string> {
    if (!isOfRecord(item.type)) return URL.createObjectURL(picture);
    try {
      return await new PendingPictures(item.userId).keep(item, picture);
    } catch (error) {
      SyncLogger.warn('【图片】无法保存到设备:', error);
      return URL.createObjectURL(picture);
    }
  }

  async #upload(item: UploadItem): Promise<void> {
    if (!this.#isWanted(item)) return;
    const { userId, type, oid, imgName, localImg } = item;
    item.update({ status: UploadItemStatus.loading });
    const urlHttp = await this.#parts.upload(userId, type, oid, imgName, localImg);
    // The file was taken away under its hands: another record's has the picture now.
    if (!urlHttp && item.localImg !== localImg) await this.#upload(item);
    else item.update({ urlHttp, status: urlHttp ? UploadItemStatus.complete : UploadItemStatus.error });
  }

  #deliver(owner: PictureOwner): void {
    const ready = this.readyOf(owner);
    if (ready.length === 0) return;
    const urls = ready.map(({ urlHttp }) => urlHttp);
    const isListed = changePictures(owner, (known) => [
      ...known,
      ...urls.filter((url) => !known.includes(url)),
    ]);
    if (isListed) this.settle(ready);
  }

  #drop(items: readonly UploadItem[]): void {
    this.#set(this.items.filter((item) => !items.includes(item)));
    for (const { localImg } of items) forget(localImg);
  }

  #set(items: readonly UploadItem[]): void {
    runInAction(() => {
      this.items = items;
    });
  }
}

function forget(picture: string): void {
  releaseLocalFile(picture).catch((error: unknown) => SyncLogger.warn('【图片】无法删除:', error));
}

export const uploadStore = new UploadStore({
  draw: drawCopies,
  upload: (...picture) => OssUtils.uploadToOssWithType(...picture),
});
