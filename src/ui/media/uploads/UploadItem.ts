// One picture on its way into a record.
import { makeAutoObservable } from 'mobx';
import { OssUtils } from '#sync/storage/OssUtils.ts';
import type { PendingPicture } from '#sync/storage/PendingPictures.ts';
import type { UploadType } from '#sync/storage/UploadType.ts';
import { findRecord, type PictureOwner } from './recordPictures.ts';

export const UploadItemStatus = {
  /** Its turn has not come yet. */
  wait: 1,
  loading: 2,
  complete: 3,
  /** It was refused. The user may try again. */
  error: 4,
  /** It didn't reach the server. It goes up by itself as soon as it can. */
  offline: 5,
  /** The account has no room left for it on the server. It stays on this device, and the next start tries again. */
  noRoom: 6,
} as const;
export type UploadItemStatus = (typeof UploadItemStatus)[keyof typeof UploadItemStatus];

export class UploadItem implements PictureOwner, PendingPicture {
  readonly userId: string;
  readonly type: UploadType;
  /** Changes when another record takes the place of the owner's. */
  oid: string;
  readonly record: PictureOwner['record'];
  /** "<milliseconds>_<place in its choice>.jpg" */
  readonly imgName: string;
  status: UploadItemStatus = UploadItemStatus.wait;
  /** The chosen photo, and once it is drawn anew what will be uploaded. */
  localImg: string;
  isDrawn: boolean;
  /** A smaller copy is kept for `address`. */
  hasCopy = false;
  /** Something on the way to the server has refused its size, and the user was told. */
  isTooLarge = false;
  /** Empty until the picture is uploaded. */
  urlHttp = '';

  constructor(owner: PictureOwner, imgName: string, localImg: string, isDrawn: boolean) {
    this.userId = owner.userId;
    this.type = owner.type;
    this.oid = owner.oid;
    this.record = findRecord(owner);
    this.imgName = imgName;
    this.localImg = localImg;
    this.isDrawn = isDrawn;
    makeAutoObservable(this, { userId: false, type: false, record: false, imgName: false });
  }

  /** Where the picture will be once it is uploaded. */
  get address(): string {
    return OssUtils.addressOf(this.userId, this.type, this.oid, this.imgName);
  }

  update(
    changes: Partial<
      Pick<UploadItem, 'oid' | 'status' | 'localImg' | 'isDrawn' | 'hasCopy' | 'isTooLarge' | 'urlHttp'>
    >,
  ): void {
    Object.assign(this, changes);
  }
}
