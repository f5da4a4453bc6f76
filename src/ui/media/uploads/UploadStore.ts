// Brings photos into records: keeps them on the device, draws them anew, uploads them and adds their addresses. None of it needs the
// page on which they were chosen, a network or an app that stays open: what is left goes on by itself.
import { makeObservable, observableRef, runInAction } from 'mobx';
import { MOST_PICTURE_PIXELS } from '#core/constants.ts';
import { SyncLogger } from '#core/diagnostics/Logger.ts';
import { isDeleted } from '#core/schema/bookkeeping.ts';
import { SharedCommon } from '#core/shared/SharedCommon.ts';
import { readLocalFile, releaseLocalFile } from '#platform/device/localFile.ts';
import { takeTurns } from '#platform/takeTurns.ts';
import { keptPictures } from '#sync/storage/KeptPictures.ts';
import { OssUtils } from '#sync/storage/OssUtils.ts';
import { PendingPictures } from '#sync/storage/PendingPictures.ts';
import { AutoUploadManager } from '#sync/triggers/AutoUploadManager.ts';
import { drawCopies, UnreadablePicture } from '#ui/media/drawCopies.ts';
import { KEPT_COPY, shrink } from '#ui/media/pictureCopy.ts';
import { tellUnreadable } from '#ui/media/tellUnreadable.ts';
import { showToastError, showToastInfo } from '#ui/overlays/showToast.ts';
import { changePictures, countAsChanged, findRecord, isOfForm, type PictureOwner } from './recordPictures.ts';
import { UploadItem, UploadItemStatus } from './UploadItem.ts';

interface Parts {
  draw: typeof drawCopies;
  upload: typeof OssUtils.uploadToOssWithType;
  /** Calls it when the server may answer again. */
  whenReachable: (send: () => void) => void;
}

/** Safely within what the server takes. */
const PICTURE = { quality: 0.7, mostPixels: 0.75 * MOST_PICTURE_PIXELS };
/** Uploads at the same time. The app's other calls need connections too. */
const LANES = 3;

export class UploadStore {
  items: readonly UploadItem[] = [];
  readonly #parts: Parts;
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

  /** All of a record that can be seen here: those that it lists, and this device's own that are on their way. */
  picturesOf(owner: Pick<PictureOwner, 'type' | 'oid'>, listed: readonly string[]): readonly string[] {
    const items = this.itemsOf(owner).filter(({ hasCopy }) => hasCopy);
    return [...listed, ...items.map(({ address }) => address)];
  }

  /** Those that its list may take now, in the order of choice: a picture that is done early waits for those before it. */
  readyOf(owner: Pick<PictureOwner, 'type' | 'oid'>): UploadItem[] {
    const items = this.itemsOf(owner);
    const firstRunning = items.findIndex(({ status }) => status <= UploadItemStatus.loading);
    return items
      .slice(0, firstRunning < 0 ? items.length : firstRunning)
      .filter(({ status }) => status === UploadItemStatus.complete);
  }

  /** `photos`: what `openImagePicker` gives. `isDrawn`: they were cut, and are uploaded as they are. */
  add(owner: PictureOwner, photos: readonly string[], isDrawn = false): void {
    // Whoever signed in while the photos were chosen doesn't get them.
    if (SharedCommon.user?._id !== owner.userId) return;
    const now = Date.now();
    const items = photos.map(
      (photo, index) => new UploadItem(owner, `${now}_${index + 1}.jpg`, photo, isDrawn),
    );
    this.#set([...this.items, ...items]);
    void this.#begin(items);
    if (items.length > 0) countAsChanged(owner);
  }

  retry(item: UploadItem): void {
    if (item.status === UploadItemStatus.error) void this.#prepare([item]);
    if (item.status === UploadItemStatus.noRoom) void this.#prepare(this.#withoutRoom);
  }

  /** An upload that is running ends without a trace. */
  remove(item: UploadItem): void {
    this.settle([item]);
  }

  /** The owner's list has them now. */
  settle(items: readonly UploadItem[]): void {
    this.#set(this.items.filter((item) => !items.includes(item)));
    for (const item of items) {
      forget(item.localImg);
      warn('无法删除', new PendingPictures(item.userId).remove(item));
    }
  }

  /** Another record has taken the place of the owner's: it gets what is still on its way. */
  handOver(owner: PictureOwner, oid: string): void {
    for (const item of this.itemsOf(owner)) {
      item.update({ oid, hasCopy: false });
      const move = async () => {
        await this.#keep(item, await readLocalFile(item.localImg));
        await this.#draw(item);
      };
      warn('无法移动', this.#drawInTurn(move));
    }
  }

  /** Adds what is uploaded to the record, once there is one. */
  deliver(owner: PictureOwner): void {
    const ready = this.readyOf(owner);
    if (ready.length === 0) return;
    const urls = ready.map(({ urlHttp }) => urlHttp);
    const isListed = changePictures(owner, (known) => [
      ...known,
      ...urls.filter((url) => !known.includes(url)),
    ]);
    if (isListed) this.settle(ready);
  }

  /** Takes up what the last start left. What belongs to another account waits until that one signs in again. */
  async resume(userId: string): Promise<void> {
    this.#set(this.items.filter((item) => item.userId === userId));
    for (const item of this.items) this.deliver(item);
    const pending = new PendingPictures(userId);
    const stored = this.items.filter(({ localImg }) => localImg.startsWith('/'));
    try {
      const pictures = await pending.list();
      const isPending = (item: UploadItem) => pictures.some(({ imgName }) => imgName === item.imgName);
      // Another window has brought the others into their records.
      this.settle(stored.filter((item) => !isPending(item)));
      const left: UploadItem[] = [];
      for (const picture of pictures) {
        if (this.itemsOf(picture).some(({ imgName }) => imgName === picture.imgName)) continue;
        const owner = { userId, ...picture };
        const record = findRecord(owner);
        const isLost = record ? isDeleted(record.docStatus) : isOfForm(picture.type);
        if (isLost) warn('无法删除', pending.remove(picture));
        else if (record) {
          left.push(new UploadItem(owner, picture.imgName, pending.pathOf(picture), picture.isDrawn));
        }
      }
      this.#set([...this.items, ...left]);
      await this.#prepare(left);
    } catch (error) {
      SyncLogger.warn('【图片】未完成的上传无法读取:', error);
    }
  }

  /** All are kept before the first is drawn: the app may be closed at any moment. */
  async #begin(items: readonly UploadItem[]): Promise<void> {
    const unreadable: UploadItem[] = [];
    const keepPhoto = async (item: UploadItem) => {
      const photo = await readLocalFile(item.localImg).catch(() => null);
      if (photo) return this.#keep(item, photo);
      unreadable.push(item);
      return null;
    };
    // Each is in memory while it is written.
    const inTurn = takeTurns();
    const failures = await Promise.all(items.map((item) => inTurn(() => keepPhoto(item))));
    const failure = failures.find((each) => each !== null);
    if (failure !== undefined) tellNotKept(failure);
    await this.#prepare(items, unreadable);
  }

  async #prepare(items: readonly UploadItem[], unreadable: UploadItem[] = []): Promise<void> {
    const prepare = async (item: UploadItem) => {
      item.update({ status: UploadItemStatus.wait });
      try {
        await this.#drawInTurn(() => this.#draw(item));
        void this.#send(item);
      } catch (error) {
        SyncLogger.warn('【图片】无法绘制:', error);
        if (error instanceof UnreadablePicture) unreadable.push(item);
        else this.#wait(item);
      }
    };
    await Promise.all(items.filter((item) => !unreadable.includes(item)).map(prepare));
    // Nor can one be read that the user has removed meanwhile.
    const lost = unreadable.filter((item) => this.#isWanted(item));
    if (lost.length === 0) return;
    await tellUnreadable(lost.map(({ localImg }) => localImg));
    this.settle(lost);
  }

  /** The user may have removed it, or gone. */
  #isWanted(item: UploadItem): boolean {
    return this.items.includes(item);
  }

  /** What will be uploaded, and the copy that shows meanwhile and without a network. */
  async #draw(item: UploadItem): Promise<void> {
    if (!this.#isWanted(item)) return;
    const { address, localImg, isDrawn } = item;
    if (!isDrawn || !(await keptPictures.find(address))) {
      const wanted = isDrawn ? [KEPT_COPY] : [KEPT_COPY, PICTURE];
      const { size, copies } = await this.#parts.draw(localImg, wanted);
      const [copy, picture] = copies;
      await keptPictures.keep(address, copy!, shrink(size, KEPT_COPY.mostPixels));
      if (picture) {
        item.update({ isDrawn: true });
        await this.#keep(item, picture);
      }
    }
    item.update({ hasCopy: true });
  }

  /** For the next start, which finds the record by the name of the file. Gives the reason if only this window has the picture. */
  async #keep(item: UploadItem, picture: Blob): Promise<unknown> {
    const { localImg } = item;
    try {
      item.update({ localImg: await new PendingPictures(item.userId).keep(item, picture) });
    } catch (error) {
      SyncLogger.warn('【图片】无法保存到设备:', error);
      // An earlier form of it may be on the device, and stays there.
      item.update({ localImg: URL.createObjectURL(picture) });
      return error;
    }
    forget(localImg);
    // Removed meanwhile: it must not come back at the next start.
    if (!this.#isWanted(item)) forget(item.localImg);
    return null;
  }

  async #send(item: UploadItem): Promise<void> {
    const lane = this.#lanes[this.#uploadCount++ % LANES]!;
    await lane(() => this.#upload(item));
    if (this.#isWanted(item)) this.deliver(item);
  }

  async #upload(item: UploadItem): Promise<void> {
    if (!this.#isWanted(item)) return;
    // Sending it would be in vain.
    if (this.#withoutRoom.length > 0) {
      item.update({ status: UploadItemStatus.noRoom });
      return;
    }
    const { userId, type, oid, imgName, localImg } = item;
    item.update({ status: UploadItemStatus.loading });
    const { url, failure } = await this.#parts.upload(userId, type, oid, imgName, localImg);
    if (!failure) item.update({ urlHttp: url, status: UploadItemStatus.complete });
    // The file was taken away under its hands: another record's has the picture now.
    else if (item.localImg !== localImg) await this.#upload(item);
    else if (failure === 'unreachable') this.#wait(item);
    else if (failure === 'noRoom') this.#refuse(item);
    else if (failure === 'tooLarge') this.#waitForLimit(item);
    else item.update({ status: UploadItemStatus.error });
  }

  get #withoutRoom(): UploadItem[] {
    return this.items.filter(({ status }) => status === UploadItemStatus.noRoom);
  }

  /** One message for all that find no room. */
  #refuse(item: UploadItem): void {
    if (this.#withoutRoom.length === 0) {
      showToastError({ text1: '云端图片空间已满', text2: '照片会留在这台设备上，其他设备看不到' });
    }
    item.update({ status: UploadItemStatus.noRoom });
  }

  /** One message for all that wait for it, however often they try. */
  #waitForLimit(item: UploadItem): void {
    if (!this.items.some(({ isTooLarge }) => isTooLarge)) {
      showToastError({
        text1: '照片超过了服务器允许的大小',
        text2: '照片会留在这台设备上，稍后自动重新上传',
      });
    }
    item.update({ isTooLarge: true });
    this.#wait(item);
  }

  #wait(item: UploadItem): void {
    item.update({ status: UploadItemStatus.offline });
    this.#parts.whenReachable(this.#goOn);
  }

  readonly #goOn = (): void =>
    void this.#prepare(this.items.filter(({ status }) => status === UploadItemStatus.offline));

  #set(items: readonly UploadItem[]): void {
    runInAction(() => {
      this.items = items;
    });
  }
}

function forget(picture: string): void {
  warn('无法删除', releaseLocalFile(picture));
}

function warn(failure: string, work: Promise<unknown>): void {
  work.catch((error: unknown) => SyncLogger.warn(`【图片】${failure}:`, error));
}

function tellNotKept(failure: unknown): void {
  const advice = '图片上传完成前，请勿关闭应用';
  // A private window of Safari keeps no picture, however much room there is, and gives no other reason than this.
  const isPrivate = failure instanceof DOMException && failure.name === 'UnknownError';
  if (isPrivate) showToastInfo({ text1: advice });
  else showToastError({ text1: '设备存储空间不足', text2: advice });
}

export const uploadStore = new UploadStore({
  draw: drawCopies,
  upload: (...picture) => OssUtils.uploadToOssWithType(...picture),
  whenReachable: (send) => AutoUploadManager.getInstance().whenReachable(send),
});
