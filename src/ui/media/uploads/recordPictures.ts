// Where records keep the addresses of their pictures.
import { idOfOwn } from '#core/records/hashedId.ts';
import { updateModel } from '#core/records/recordLayer.ts';
import { isDeleted } from '#core/schema/bookkeeping.ts';
import { Diary } from '#core/schema/Diary.ts';
import { Note } from '#core/schema/Note.ts';
import { Suggestion } from '#core/schema/Suggestion.ts';
import { Task } from '#core/schema/Task.ts';
import { SharedCommon } from '#core/shared/SharedCommon.ts';
import { UploadType } from '#sync/storage/UploadType.ts';
import { TaskService } from '#tasks/TaskService.ts';

export type PicturesChange = (urls: readonly string[]) => string[];

export interface PictureOwner {
  readonly userId: string;
  readonly type: UploadType;
  /** The record's id. */
  readonly oid: string;
}

const CLASSES = {
  [UploadType.task]: Task,
  [UploadType.note]: Note,
  [UploadType.diary]: Diary,
  [UploadType.suggestion]: Suggestion,
};

/** The record is still to be made: until then the form keeps the addresses. */
export const isOfForm = (type: UploadType): boolean =>
  type === UploadType.suggestion || type === UploadType.themeBgPhone;

/** Deleted ones too. null while another account is signed in, and until the record is made or has arrived. */
export function findRecord({ userId, type, oid }: PictureOwner): Task | Note | Diary | Suggestion | null {
  const { realm, user } = SharedCommon;
  // A theme gets its wallpaper from its form alone.
  if (type === UploadType.themeBgPhone || !realm || realm.isClosed || user?._id !== userId) return null;
  const find = (id: string) =>
    realm.find<typeof Task | typeof Note | typeof Diary | typeof Suggestion>(CLASSES[type], id);
  const record = find(oid);
  const isThere = record !== null && !isDeleted(record.docStatus);
  // With a lost list a task is out of reach. What the user wrote on it stands on a copy.
  return isThere ? record : (find(idOfOwn(oid, userId)) ?? record);
}

/** Applies a change to the list as it is now, whatever other devices have made of it. False when that was not possible. */
export function changePictures(owner: PictureOwner, change: PicturesChange): boolean {
  const record = findRecord(owner);
  if (!record || isDeleted(record.docStatus)) return false;
  if (record instanceof Task) {
    return TaskService.update({ id: record._id }, { attachment: change(record.attachment) }).ok;
  }
  SharedCommon.realm!.write(() => {
    if (record instanceof Diary) updateModel(record, { images: change(record.images) });
    else updateModel(record, { attachment: change(record.attachment) });
  });
  return true;
}
