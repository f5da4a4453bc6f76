// One picture on its way into a record.
import { makeAutoObservable } from 'mobx';
import type { PictureKey } from '#sync/storage/PendingPictures.ts';
import type { UploadType } from '#sync/storage/UploadType.ts';
import type { PictureOwner } from './recordPictures.ts';

export const UploadItemStatus = {
  /** Its turn has not come yet. */
  wait: 1,
  loading: 2,
  complete: 3,
  error: 4,
} as const;
export type UploadItemStatus = (typeof UploadItemStatus)[keyof typeof UploadItemStatus];

export class UploadItem implements PictureOwner, PictureKey {
  readonly userId: string;
  readonly type: UploadType;
  /** Changes when another record takes the place of the owner's. */
  oid: string;
  /** "<milliseconds>_<place in its choice>.jpg" */
  readonly imgName: string;
  status: UploadItemStatus = UploadItemStatus.wait;
  /** The chosen photo, and once it is drawn anew what will be uploaded. */
  localImg: string;
  isDrawn: boolean;
  /** Address of a small copy. Empty until it is drawn. */
  thumb = '';
  /** Empty until the picture is uploaded. */
  urlHttp = '';

  constructor(owner: PictureOwner, imgName: string, localImg: string, isDrawn: boolean) {
    this.userId = owner.userId;
    this.type = owner.type;
    this.oid = owner.oid;
    this.imgName = imgName;
    this.localImg = localImg;
    this.isDrawn = isDrawn;
    makeAutoObservable(this, { userId: false, type: false, imgName: false });
  }

  update(changes: Partial<Omit<UploadItem, 'userId' | 'type' | 'imgName' | 'update'>>): void {
    Object.assign(this, changes);
  }
}
